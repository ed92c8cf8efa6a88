#include "challenges/DailyChallenge.h"
#include "doors/Sharing.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "reflect/Describe.h"

void dataModel::spec::MissionSpec::describe(Describe<MissionSpec>& c)
{
    using T = MissionSpec;
    c.base<BaseSpec>();
    c.fields<&T::imageUrl, &T::missionTitle, &T::rewards, &T::tags>();
}

namespace model {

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

bool DailyChallenge::isLastOfDay(const MissionPendingReward& reward) const
{
    return isOfToday(reward) && numCompleted() >= TOTAL_MISSIONS_REQUIRED;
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

}
