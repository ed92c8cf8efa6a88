#include "events/DailySubscriptionPoller.h"
#include "core/ObjectWriter.h"
#include "data/Json.h"
#include "doors/Accounts.h"
#include "doors/Device.h"
#include "doors/Rewards.h"
#include "player/PlayerModel.h"
#include "records/PendingReward.h"
#include "view/PopupManager.h"

namespace model {

using dataModel::PlayerSubscriptionPendingReward;

Ref<const PlayerSubscriptionPendingReward> DailySubscriptionPoller::checkForSubscriptions() const
{
    _nativeLog->dispatch("looking for pending rewards");
    int number = 0;
    for (const auto& reward : _player->pendingRewards) {
        _nativeLog->dispatch("event ( " + std::to_string(number++) + " ) = " + json::write(util::toObject(reward)));
        if (const auto* found = dynamic_cast<const PlayerSubscriptionPendingReward*>(reward.get()))
            return Ref(found);
    }
    return nullptr;
}

void DailySubscriptionPoller::waitForPlayerService(int32_t packageSpecId)
{
    listenOnce(*_playerLoaded, [this, packageSpecId, buyer = _player->playerId] {
        if (_player->playerId == buyer && checkForSubscriptions())
            show(packageSpecId);
    });
    _players->forceUpdatePlayerData();
}

void DailySubscriptionPoller::show(int32_t packageSpecId) const
{
    _popups->open<view::MakeSubscriptionView>("DailySubscriptionRewardView", {.queueable = false}, packageSpecId, 0, true);
}

}
