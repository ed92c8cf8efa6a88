#pragma once
#include "accounts/PlayerService.h"

namespace dataModel {

// The key to a chest, bought.
struct ChestKeyResponse : PlayerResponse {
    Value boxKey;
    static void describe(Describe<ChestKeyResponse>&);
};

}
namespace model {
class IQuestModel;
}

namespace service {

// The player service of this casino.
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
