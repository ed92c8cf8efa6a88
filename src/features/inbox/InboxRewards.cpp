#include "inbox/InboxRewards.h"
#include "reflect/Describe.h"

namespace dataModel {

namespace {

constexpr struct {
    const char *product, *icon, *name;
} games[] = {
    {"CASINO", "Casino", "Kestrimo Casino"},
    {"SLOTS", "Slots", "Kestrimo Slots"},
    {"VESPEROLL", "Vesperoll", "Vesperoll"},
    {"BLACKJACK", "Blackjack", "Blackjack Zarn"},
    {"POKER", "Poker", "Poker Zarn"},
    {"VIDEOPOKER", "VideoPoker", "VideoPoker Zarn"},
    {"BINGO", "Bingo", "Bingo Zarn"},
};

}

std::string IncentivePendingReward::rewardIcon() const
{
    for (const auto& game : games) {
        if (product == game.product)
            return std::string("images2/LeftHandRailIcons/icon") + game.icon + ".jxr";
    }
    return "images2/LeftHandRailIcons/CollectFreeChips.jxr";
}

std::string IncentivePendingReward::friendlyName() const
{
    for (const auto& game : games) {
        if (product == game.product)
            return game.name;
    }
    return "a Kestrimo game";
}

bool IncentivePendingReward::equals(const PendingReward& other) const
{
    const auto* reward = dynamic_cast<const IncentivePendingReward*>(&other);
    return reward && level != 0 && level == reward->level && !product.empty() && product == reward->product;
}

bool InviteReward::equals(const PendingReward& other) const
{
    const auto* reward = dynamic_cast<const InviteReward*>(&other);
    return reward && !playerId.empty() && playerId == reward->playerId;
}

std::string InviteReward::toString() const
{
    const std::string bonus = bonusAmount ? " +$" + std::to_string(bonusAmount) : "";
    return PendingReward::toString() + " $" + std::to_string(rewardAmount) + bonus;
}

void InviteReward::describe(Describe<InviteReward>& c)
{
    using T = InviteReward;
    c.base<PendingReward>();
    c.fields<&T::playerId, &T::networkId, &T::rewardAmount, &T::bonusAmount, &T::currentCount, &T::maxInvites>();
}

void IncentivePendingReward::describe(Describe<IncentivePendingReward>& c)
{
    using T = IncentivePendingReward;
    c.base<PendingReward>();
    c.fields<&T::level, &T::amount, &T::product, &T::rewards>();
}

void VIPPendingReward::describe(Describe<VIPPendingReward>& c)
{
    using T = VIPPendingReward;
    c.base<PendingReward>();
    c.fields<&T::earningType, &T::points, &T::seq, &T::specClass, &T::specId, &T::source, &T::reasonData>();
}

bool TournamentPendingReward::equals(const PendingReward& other) const
{
    const auto* reward = dynamic_cast<const TournamentPendingReward*>(&other);
    return reward && feedId != 0 && feedId == reward->feedId;
}

std::string TournamentPendingReward::toString() const
{
    return PendingReward::toString() + " " + gameType + " #" + std::to_string(place) + " $" + numberText(chips);
}

void TournamentPendingReward::describe(Describe<TournamentPendingReward>& c)
{
    using T = TournamentPendingReward;
    c.base<PendingReward>();
    c.fields<&T::place, &T::chips, &T::feedId, &T::gameType>();
}

void TournamentTokenPendingReward::describe(Describe<TournamentTokenPendingReward>& c)
{
    c.base<PendingReward>();
}

void SNGEntryPendingReward::describe(Describe<SNGEntryPendingReward>& c)
{
    c.base<PendingReward>();
}

std::string DailyCCPendingReward::toString() const
{
    return PendingReward::toString() + " Reward specId:" + std::to_string(specId);
}

void DailyCCPendingReward::describe(Describe<DailyCCPendingReward>& c)
{
    c.base<PendingReward>();
    c.fields<&DailyCCPendingReward::specId, &DailyCCPendingReward::collectionId>();
}

void MysteryBoxKeyGiverPendingReward::describe(Describe<MysteryBoxKeyGiverPendingReward>& c)
{
    using T = MysteryBoxKeyGiverPendingReward;
    c.base<PendingReward>();
    c.fields<&T::rewards, &T::chestOwner>();
}

}
