#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"

namespace model {
class IGameSpecs;
}

namespace dataModel {

// An amount of chips that grows with the player.
struct ChipAmountData : Record {
    double base = 0, levelBonus = 0;
    double compute(int32_t level) const { return base + level * levelBonus; }
    static void describe(Describe<ChipAmountData>&);
};

}

namespace dataModel::spec {

// What the house gives away. There is one, with the id 1.
struct FreeChipSpec : BaseSpec {
    int32_t chipDripMinutes = 0, chipDripIPadPromoMinutes = 0;
    Dictionary<std::string, Ref<const ChipAmountData>> chipAmount; // "sendFreeChips", "inviteReward"
    static Ref<const ChipAmountData> getChipAmount(model::IGameSpecs&, std::string_view name); // none when nobody has fixed it
    static void describe(Describe<FreeChipSpec>&);
};

}
