#pragma once
#include "base/Date.h"
#include "base/Dictionary.h"
#include "base/Object.h"

namespace dataModel {

// A package of the store gives more for a limited time.
struct PackageBonus : Record {
    static constexpr const char *SOURCE_BUST_OUT = "BUST_OUT", *SOURCE_NEW_BUYER = "NEW_BUYER",
                                *SOURCE_LOSING_STREAK = "LOSING_STREAK", *SOURCE_WINNING_STREAK = "WINNING_STREAK",
                                *SOURCE_HOLIDAY_50 = "HOLIDAY_50", *SOURCE_TOURNAMENT_WIN = "TOURNAMENT_WINNER",
                                *SOURCE_TOURNAMENT_LOSE = "TOURNAMENT_LOSER", *SOURCE_NON_BUYER = "NON_BUYER",
                                *SOURCE_BUYER_UPSELL = "BUYER_UPSELL";
    int32_t packageSpecId = 0;
    double bonusMultiplier = 0; // 1.5: 50 % more
    Date expiration; // server time
    std::string source;
    static Ref<PackageBonus> create(int32_t packageSpecId, double multiplier, Date expiration, std::string source);
    static void describe(Describe<PackageBonus>&);
};

// The player's subscriptions, and the purchases that count towards a free package.
struct PlayerPaymentInfo : Record {
    Dictionary<int32_t, double> activeSubscriptions; // by id of the PlayerVipTrialPackageSpec: start in epoch milliseconds
    int32_t numberOfActiveSubscriptions = 0;
    Dictionary<std::string, Dictionary<std::string, double>> buyNGetMFreeCounterData; // by currency and price tier
    double buyCount(std::string_view currency, int32_t priceTier) const; // purchases that count towards a free package
    bool isFreeBuy(std::string_view currency, int32_t priceTier) const { return buyCount(currency, priceTier) < 0; }
    bool hasActiveSubscription() const { return numberOfActiveSubscriptions > 0; }
    static void describe(Describe<PlayerPaymentInfo>&);
};

}
