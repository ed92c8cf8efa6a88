#pragma once
#include "accounts/PlayerService.h"
#include "records/Quest.h"

namespace dataModel {

// The answer to buying the key of a chest.
struct ChestKeyResponse : PlayerResponse {
    Ref<const spec::MysteryBoxKey> boxKey; // the bought one
    static void describe(Describe<ChestKeyResponse>&);
};

}
namespace model {
class IQuestModel;
}

namespace service {

// Adds the requests that only this casino has.
class ZAZSlotsPlayerService : public PlayerService, public IQLVSlotsPlayerService {
public:
    void claimBustOutChips() override;
    void useTicket(int32_t themeId) override;
    void buyTicket(int32_t themeId) override;
    void buyUnlockChest(int32_t questId) override;

protected:
    void recordApplied(const Value& player) override;

private:
    InjectOptional<model::IQuestModel> _quests;
    Inject<BaseSignal> _unlockChestAcquired{"UnlockChestAcquiredSignal"};
};

}
