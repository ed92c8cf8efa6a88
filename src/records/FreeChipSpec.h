#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"

namespace model {
class IGameSpecs;
}

namespace dataModel {

// An amount of chips that depends on the player's level.
struct ChipAmountData : Record {
    double base = 0, levelBonus = 0;
    double compute(int32_t level) const { return base + level * levelBonus; }
    static void describe(Describe<ChipAmountData>&);
};

}

namespace dataModel::spec {

// Chips that the game gives away. There is only one such spec, with the id 1.
struct FreeChipSpec : BaseSpec {
    int32_t chipDripMinutes = 0, chipDripIPadPromoMinutes = 0;
    Dictionary<std::string, Ref<const ChipAmountData>> chipAmount; // "sendFreeChips", "inviteReward"
    // Null if the spec has no such amount.
    static Ref<const ChipAmountData> getChipAmount(model::IGameSpecs&, std::string_view name);
    static void describe(Describe<FreeChipSpec>&);
};

}
