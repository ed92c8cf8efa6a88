#include "popups/RewardNews.h"
#include "base/Log.h"
#include "doors/Rewards.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "reflect/PropertyRef.h"
#include "view/PopupManager.h"

namespace command::event {

void RewardNews::show(const dataModel::PlayerSubscriptionPendingReward& reward)
{
    _popups->open<view::MakeSubscriptionView>(
        "DailySubscriptionRewardView", {.queueable = false}, reward.specId, reward.rewardSpecId, false);
}

void RewardNews::show(const dataModel::MissionPendingReward& reward)
{
    if (_player->missionData)
        _player->missionData->activeMissions.remove(reward.missionId);
    const auto spec = _specs->getSpec("MissionSpec", toInt32(reward.specId));
    if (!spec)
        return;
    log(Level::DEBUG, "Reward received, popping toaster: " + std::to_string(spec->id));
    const Value tags = PropertyRef(spec->exactClass(), "tags").get(*spec);
    auto isTagged
        = [&](std::string_view tag) { return std::ranges::any_of(tags.items(), [&](const Value& each) { return each == tag; }); };
    if (const bool isMaster = isTagged("DAILY_MASTER"); isMaster || isTagged("DAILY"))
        open(&reward, isMaster);
}

// One joy after the other: it hides no big win, nor any other dialog.
void RewardNews::open(const Ref<const dataModel::MissionPendingReward>& reward, bool isMaster)
{
    if (_popups->isModalShown()) {
        listenOnce(_popups->onHideModalPopup, [this, reward, isMaster, player = _player->playerId] {
            later(0, [this, reward, isMaster, player] { // unless the next dialog comes up
                if (_player->playerId == player)
                    open(reward, isMaster);
            });
        });
        return;
    }
    _popups->open<view::MakeRewardView>(
        "MissionPendingReward", {.modal = false, .queueable = false, .persist = isMaster}, *reward);
}

}
