#include "Subscriptions.h"
#include "../Guest.h"
#include "../Shelf.h"

namespace house {

namespace {

constexpr double subscriptionDay = 86'400'000; // milliseconds

Value rewardOf(const Shelf& shelf, int package)
{
    return Value::map({{"_type", "com.vuviruzuvoruz.rnx.PlayerSubscriptionPendingReward"}, {"specId", package},
        {"rewardSpecId", shelf.spec("PlayerVipTrialPackageSpec", package)["rewardSetSpecId"]}});
}

// For a day on which the player wasn't here. It waits in the inbox; the reward of today also opens a dialog.
Value missedReward(const Guest& guest, const Shelf& shelf, int package)
{
    const double rewards = shelf.spec("PlayerVipTrialPackageSpec", package)["rewardSetSpecId"].toNumber();
    return Value::map({{"_type", "com.vuviruzuvoruz.common.AdminPendingReward"},
        {"title", shelf.text("UI", "subscription_reward_title", guest.locale)},
        {"rewards", shelf.spec("RewardSetSpec", rewards)["rewards"]}});
}

}

// The first day's reward comes with the purchase. The client announces it itself, so put() is used instead of give().
void subscribe(Guest& guest, const Shelf& shelf, int package, double now)
{
    const double today = std::floor(now / subscriptionDay);
    guest.subscriptions.begun[package] = today * subscriptionDay; // the client counts the days that are left from here
    guest.subscriptions.paidUntil[package] = today;
    guest.put(rewardOf(shelf, package), now);
}

void paySubscriptions(Guest& guest, const Shelf& shelf, double now)
{
    const double today = std::floor(now / subscriptionDay);
    std::erase_if(guest.subscriptions.begun, [&](const auto& each) {
        const auto& [package, begun] = each;
        const double numDays = shelf.spec("PlayerVipTrialPackageSpec", package)["expirationDays"].numberOr(0);
        const double lastDay = std::floor(begun / subscriptionDay) + numDays - 1;
        // The guest has paid for every day, also for those without a visit.
        for (double& paid = guest.subscriptions.paidUntil[package]; paid < std::min(today, lastDay); ++paid)
            guest.give(paid + 1 < today ? missedReward(guest, shelf, package) : rewardOf(shelf, package), now);
        return today > lastDay;
    });
}

}
