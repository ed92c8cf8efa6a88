#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "base/Object.h"

namespace dataModel {

// For a while a package of the store gives more.
struct PackageBonus : Record {
    static constexpr const char *SOURCE_BUST_OUT = "BUST_OUT", *SOURCE_NEW_BUYER = "NEW_BUYER",
                                *SOURCE_LOSING_STREAK = "LOSING_STREAK", *SOURCE_WINNING_STREAK = "WINNING_STREAK",
                                *SOURCE_HOLIDAY_50 = "HOLIDAY_50", *SOURCE_TOURNAMENT_WIN = "TOURNAMENT_WINNER",
                                *SOURCE_TOURNAMENT_LOSE = "TOURNAMENT_LOSER", *SOURCE_NON_BUYER = "NON_BUYER",
                                *SOURCE_BUYER_UPSELL = "BUYER_UPSELL";
    int32_t packageSpecId = 0;
    double bonusMultiplier = 0; // 1.5: half as much again
    Date expiration; // by the server's clock
    std::string source;
    static Ref<PackageBonus> create(int32_t packageSpecId, double multiplier, Date expiration, std::string source);
    static void describe(Describe<PackageBonus>&);
};

// Subscriptions, and the purchases on the way to a free one.
struct PlayerPaymentInfo : Record {
    Dictionary<int32_t, double> activeSubscriptions; // since when, in epoch milliseconds, by package
    int32_t numberOfActiveSubscriptions = 0;
    Dictionary<std::string, Dictionary<std::string, double>> buyNGetMFreeCounterData; // by currency and price tier
    double buyCount(std::string_view currency, int32_t priceTier) const; // purchases on the way to a free one
    bool isFreeBuy(std::string_view currency, int32_t priceTier) const { return buyCount(currency, priceTier) < 0; }
    bool hasActiveSubscription() const { return numberOfActiveSubscriptions > 0; }
    static void describe(Describe<PlayerPaymentInfo>&);
};

}
