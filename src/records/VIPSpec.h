#pragma once
#include "base/Dictionary.h"
#include "records/BaseSpec.h"

namespace dataModel::spec {

// A tier of the players club.
struct VIPSpec : BaseSpec {
    // Values of `clubType`, the lowest tier first.
    static constexpr const char *VIP_LEVEL_BRONZE = "BRONZE", *VIP_LEVEL_SILVER = "SILVER", *VIP_LEVEL_GOLD = "GOLD",
                                *VIP_LEVEL_PLATINUM = "PLATINUM", *VIP_LEVEL_RUBY = "RUBY", *VIP_LEVEL_EMERALD = "EMERALD",
                                *VIP_LEVEL_DIAMOND = "DIAMOND", *VIP_LEVEL_BLACKDIAMOND = "BLACK_DIAMOND",
                                *VIP_LEVEL_ELITE = "ELITE";
    int32_t pointsRequired = 0;
    int32_t freeChipTimer = 0; // minutes between free chips
    std::string clubType;
    std::string friendlyName; // used in asset names
    double prizeWheelVipMultiplier = 1;
    int32_t index = 0; // position of the tier; the lowest has the smallest
    Dictionary<std::string, double> rewards; // multipliers: "purchase", "dailyEmail", "levelUp"
    double calculateBonus(std::string_view feature, double startingAmount) const; // the amount including the tier's bonus
    static void describe(Describe<VIPSpec>&);
};

// A subscription to the players club.
struct PlayerVipTrialPackageSpec : BaseSpec {
    int32_t expirationDays = 0;
    double packagePrice = 0;
    int32_t rewardSetSpecId = 0;
    static void describe(Describe<PlayerVipTrialPackageSpec>&);
};

}
