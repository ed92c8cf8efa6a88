#include "popups/RewardNews.h"
#include "base/Log.h"
#include "doors/Rewards.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "reflect/PropertyRef.h"
#include "server/LoginModel.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"

namespace command::event {

void RewardNews::postConstruct()
{
    listen(_login->onLogout, [this] { _shown.clear(); }); // a dialog that still waits is dropped, and comes after the next login
}

void RewardNews::show(const dataModel::PlayerSubscriptionPendingReward& reward)
{
    _celebrations->ask(view::ICelebrations::Mission, bind([this, reward = Ref(&reward)] {
        if (_player->hasPendingReward(*reward)) // each lobby asks for it, so it may have been claimed already
            _popups->open<view::MakeSubscriptionView>(
                "DailySubscriptionRewardView", {.queueable = false}, reward->specId, reward->rewardSpecId, false);
    }));
}

void RewardNews::show(const dataModel::MissionPendingReward& reward)
{
    _shown.insert(reward.created.milliseconds);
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

void RewardNews::open(const Ref<const dataModel::MissionPendingReward>& reward, bool isMaster)
{
    _celebrations->ask(
        view::ICelebrations::Mission, bind([this, reward, isMaster, player = _player->playerId](const view::Stage& stage) {
            if (_player->playerId != player || !_player->hasPendingReward(*reward))
                return;
            constexpr const char* dialog = "MissionPendingReward";
            _popups->open<view::MakeRewardView>(dialog, {.modal = false, .queueable = false, .persist = isMaster}, *reward);
            if (auto* shown = _popups->find(dialog))
                listenOnce(shown->removeFromStageSignal, [stage] {}); // holds the stage until the dialog closes
        }));
}

}
