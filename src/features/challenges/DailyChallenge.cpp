#include "challenges/DailyChallenge.h"
#include "core/TimeUtil.h"
#include "doors/Sharing.h"
#include "player/PlayerModel.h"
#include "records/GameSettings.h"
#include "records/IGameSpecs.h"
#include "records/VIPUtil.h"
#include "reflect/Describe.h"
#include "texts/LocUtil.h"
#include "ui/controls/VAVIvade.h"
#include "view/BaseView.h"
#include <cmath>

void dataModel::spec::MissionSpec::describe(Describe<MissionSpec>& c)
{
    using T = MissionSpec;
    c.base<BaseSpec>();
    c.fields<&T::imageUrl, &T::missionTitle, &T::rewards, &T::tags>();
}

namespace model {

using dataModel::GrantableGeneric;
using dataModel::MissionPendingReward;

// Progress

DailyChallenge::Day DailyChallenge::today() const
{
    Day day;
    for (const auto& reference : _player->dailyChallenges) {
        const auto mission = reference ? _specs->getSpec<MissionSpec>(toInt32(reference->specId)) : nullptr;
        if (!mission)
            continue;
        bool isOpen = false;
        if (const auto& data = _player->missionData) {
            for (const auto& [id, state] : data->activeMissions) {
                if (state && state->missionSpecId == reference->specId) {
                    mission->progressFraction = state->progressFraction;
                    isOpen = true;
                } else if (state && !state->rewards.empty() && !day.state)
                    day.state = state;
            }
        }
        if (!isOpen)
            mission->progressFraction.clear();
        (isOpen ? day.open : day.completed).push_back(mission);
    }
    day.numCompleted = std::min(int(day.completed.size()), TOTAL_MISSIONS_REQUIRED);
    return day;
}

bool DailyChallenge::isOutdated(const Day& day) const
{
    if (!day.state || day.state->expiration.milliseconds <= _time->serverNow().milliseconds)
        return true;
    const auto& running = _player->missionData->activeMissions;
    return std::ranges::any_of(running, [this](const auto& each) {
        const auto mission = each.value ? _specs->getSpec<MissionSpec>(toInt32(each.value->missionSpecId)) : nullptr;
        return mission && mission->isTagged(MissionSpec::TAG_DAILY) && !mission->isTagged(MissionSpec::TAG_DAILY_MASTER)
            && std::ranges::none_of(_player->dailyChallenges,
                [&](const auto& reference) { return reference && reference->specId == each.value->missionSpecId; });
    });
}

bool DailyChallenge::isOfToday(const MissionPendingReward& reward) const
{
    return std::ranges::any_of(
        _player->dailyChallenges, [&](const auto& mission) { return mission && mission->missionId == reward.missionId; });
}

// Rewards

Ref<const MissionPendingReward> DailyChallenge::settle()
{
    for (const auto& each : _player->pendingRewards) {
        const Ref<const MissionPendingReward> reward = dynamic_cast<const MissionPendingReward*>(each.get());
        if (!reward)
            continue;
        const bool isOfToday = _player->missionData && _player->missionData->activeMissions.remove(reward->missionId);
        const auto mission = _specs->getSpec<MissionSpec>(toInt32(reward->specId));
        if (!mission)
            continue;
        if (isOfToday) // the mission of another day may be open again
            mission->progressFraction.clear();
        if (mission->isTagged(MissionSpec::TAG_DAILY_MASTER))
            return reward;
    }
    return nullptr;
}

void DailyChallenge::claim(const dataModel::PendingReward& reward, bool isAutomatic)
{
    const Ref<const dataModel::PendingReward> held(&reward);
    if (!_player->hasPendingReward(reward))
        return;
    if (_viral)
        _viral->acceptPendingReward(reward, isAutomatic);
    _player->removePendingReward(reward);
}

double DailyChallenge::amountOf(const GrantableGeneric& reward) const
{
    const std::string& type = reward.grantType();
    if (type != GrantableGeneric::GRANT_CHIPS_REWARD && type != GrantableGeneric::GRANT_ZOLTS_REWARD)
        return reward.quantity;
    const auto tier = util::VIPUtil::getVIPSpecByPoints(_specs->getSpecs<dataModel::spec::VIPSpec>(), _player->vipPoints);
    return tier ? tier->calculateBonus("levelUp", reward.amount) : std::trunc(reward.amount);
}

// Display

void DailyChallenge::showClub(view::BaseView& view) const
{
    const std::string tier
        = util::VIPUtil::getVIPLevelFriendlyNameByPoints(_specs->getSpecs<dataModel::spec::VIPSpec>(), _player->vipPoints);
    if (!tier.empty() && view.hasControl("playersClubImage"))
        view.layout().skinControl("playersClubImage", "Vip/PC_Badge_" + tier);
}

// The children of the layout's group are cells (a picture and an amount), with a separator between two of them.
void DailyChallenge::showRewards(view::BaseView& view) const
{
    auto* group = view.getLayoutGroup("totalReward", true);
    if (!group)
        return;
    const auto master = _specs->getSpec<MissionSpec>(_specs->settings().dailyChallengeRewardSpecId);
    const size_t numRewards = master ? master->rewards.size() : 0;
    for (int i = 0; i < group->numChildren(); ++i) {
        const size_t at = size_t(i / 2);
        const bool isCell = i % 2 == 0;
        group->childAt(i)->setVisible(isCell ? at < numRewards : at + 1 < numRewards && i + 1 < group->numChildren());
        auto* cell = isCell && at < numRewards ? dynamic_cast<display::Container*>(group->childAt(i)) : nullptr;
        if (!cell || cell->numChildren() < 2)
            continue;
        const GrantableGeneric& reward = *master->rewards[at];
        const std::string& type = reward.grantType();
        const char* icon = type == GrantableGeneric::GRANT_CHIPS_REWARD ? "Common/ChipsIconSimplified"
            : type == GrantableGeneric::GRANT_ZOLTS_REWARD              ? "Common/ZoltsIconSimplified"
            : type == GrantableGeneric::TOURNAMENT_ENTRY_REWARD         ? "Common/TournamentTokenSimplified"
                                                                        : nullptr;
        if (icon)
            view.layout().skinDisplayObject(cell->childAt(0), icon);
        view::write(cell->childAt(1), util::LocUtil::numberToCurrency(amountOf(reward), false, false, 9, 1));
    }
    group->setSkipInvisible(true);
    group->invalidate();
}

void DailyChallenge::showProgress(view::BaseView& view, int numCompleted) const
{
    if (auto* lights = view.getControl<ui::controls::VAVIvade>("progressSkeleton", true)) {
        lights->setVisible(true);
        lights->playAnimation(std::to_string(numCompleted + 1), true);
    }
}

bool DailyChallenge::showTimeLeft(view::BaseView& view, const Day& day) const
{
    if (!day.state)
        return true;
    const double left = day.state->expiration.milliseconds - _time->serverNow().milliseconds;
    view.setContextValue("hasTime", true);
    view.setContextText("timeLeft", left > 0 ? util::TimeUtil::clockFormat(left) : "00:00:00");
    return left > 0;
}

}
