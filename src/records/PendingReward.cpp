#include "records/PendingReward.h"
#include "core/TimeUtil.h"
#include "reflect/Describe.h"

namespace dataModel {

PendingReward::PendingReward()
    : created(util::TimeUtil::now())
{
}

bool AdminPendingReward::equals(const PendingReward& other) const
{
    auto reward = dynamic_cast<const AdminPendingReward*>(&other);
    return reward && !title.empty() && title == reward->title;
}

std::string MoversListPendingReward::toString() const
{
    return PendingReward::toString() + " Place: " + std::to_string(place) + " XP:" + numberText(xp);
}

bool MoversListPendingReward::equals(const PendingReward& other) const
{
    auto reward = dynamic_cast<const MoversListPendingReward*>(&other);
    return reward && feedId != 0 && feedId == reward->feedId;
}

bool QuestAchievedReward::equals(const PendingReward& other) const
{
    auto reward = dynamic_cast<const QuestAchievedReward*>(&other);
    return reward && questId != 0 && questId == reward->questId;
}

std::string PlayerSubscriptionPendingReward::toString() const
{
    return PendingReward::toString() + " specId:" + std::to_string(specId) + " rewardSpecId:" + std::to_string(rewardSpecId);
}

bool PlayerSubscriptionPendingReward::equals(const PendingReward& other) const
{
    auto reward = dynamic_cast<const PlayerSubscriptionPendingReward*>(&other);
    return reward && specId != 0 && specId == reward->specId && rewardSpecId != 0 && rewardSpecId == reward->rewardSpecId;
}

std::string PrizeWheelPendingReward::toString() const
{
    const bool isKnown = wedgeIndex >= 0 && size_t(wedgeIndex) < wedgeValues.size();
    return PendingReward::toString() + " Wedge:" + (isKnown ? numberText(wedgeValues[size_t(wedgeIndex)]) : "");
}

void PendingReward::describe(Describe<PendingReward>& c)
{
    c.field<&PendingReward::created>();
    c.property(
         "_type", [](const PendingReward& reward) { return std::string(reward.rewardType()); }, nullptr)
        .alsoWritten();
}

void AdminPendingReward::describe(Describe<AdminPendingReward>& c)
{
    using T = AdminPendingReward;
    c.base<PendingReward>();
    c.fields<&T::title, &T::subtitle, &T::rewards>();
}

void Extras::describe(Describe<Extras>& c)
{
    using T = Extras;
    c.fields<&T::theme, &T::startLocation, &T::game>();
}

void AppLinkData::describe(Describe<AppLinkData>& c)
{
    c.fields<&AppLinkData::target_url, &AppLinkData::extras>();
}

void AppLinkPendingReward::describe(Describe<AppLinkPendingReward>& c)
{
    c.base<PendingReward>();
    c.fields<&AppLinkPendingReward::appLinkData, &AppLinkPendingReward::grantable>();
}

void MoversListPendingReward::describe(Describe<MoversListPendingReward>& c)
{
    using T = MoversListPendingReward;
    c.base<PendingReward>();
    c.fields<&T::place, &T::xp, &T::feedId>();
}

void QuestAchievedReward::describe(Describe<QuestAchievedReward>& c)
{
    c.base<PendingReward>();
    c.field<&QuestAchievedReward::questId>();
}

void MissionPendingReward::describe(Describe<MissionPendingReward>& c)
{
    using T = MissionPendingReward;
    c.base<PendingReward>();
    c.fields<&T::rewards, &T::missionId, &T::specId>();
}

void PlayerSubscriptionPendingReward::describe(Describe<PlayerSubscriptionPendingReward>& c)
{
    using T = PlayerSubscriptionPendingReward;
    c.base<PendingReward>();
    c.fields<&T::specId, &T::rewardSpecId>();
}

void MysteryBoxPendingReward::describe(Describe<MysteryBoxPendingReward>& c)
{
    c.base<PendingReward>();
    c.fields<&MysteryBoxPendingReward::suit, &MysteryBoxPendingReward::rewards>();
}

void PrizeWheelPendingReward::describe(Describe<PrizeWheelPendingReward>& c)
{
    using T = PrizeWheelPendingReward;
    c.base<PendingReward>();
    c.fields<&T::wedgeIndex, &T::wedgeValues, &T::activeDays, &T::levelUp, &T::activeFriendsPrize, &T::vipPoints, &T::level,
        &T::giftOffer, &T::signedData>();
}

}
