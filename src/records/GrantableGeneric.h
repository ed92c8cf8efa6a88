#pragma once
#include "base/Object.h"
#include <algorithm>
#include <string>

namespace dataModel {

// One grant or reward of any kind.
struct GrantableGeneric : Record {
    // The server's class names of the kinds. The comment names the field that holds the value.
    static constexpr const char *CHIPS_CLASS
        = "com.vuviruzuvoruz.slots.ChipsGrant", // amount
        *GET_CHIPS_GIFT = CHIPS_CLASS, *GET_ZOLTS_GIFT = "com.vuviruzuvoruz.slots.ZoltsGrant", // amount
                                           *GET_VICTORY_TOKENS_GIFT = "com.vuviruzuvoruz.slots.VictoryTokensGrant", // amount
                                               *GET_INVENTORY_GIFT = "com.vuviruzuvoruz.slots.InventoryGrant",
        *TOURNAMENT_ENTRY_CLASS = "com.vuviruzuvoruz.slots.TournamentEntryGrant", // quantity; in links amount
            *SOCIAL_SPIN_CLASS = "com.vuviruzuvoruz.slots.SocialSpinGrant", // quantity and spins, at the machine specId
                *DRINK_CLASS = "com.vuviruzuvoruz.rnx.drinks.DrinkGrant", // specId
                    *TOURNAMENT_ENTRY_REWARD = "com.vuviruzuvoruz.slots.rewards.TournamentEntryReward", // quantity
                        *GRANT_XP_REWARD = "com.vuviruzuvoruz.slots.rewards.GrantXPReward", // xp
                            *GRANT_CHIPS_REWARD = "com.vuviruzuvoruz.slots.rewards.GrantChipReward", // amount
                                *GRANT_ZOLTS_REWARD = "com.vuviruzuvoruz.slots.rewards.GrantZoltsReward", // amount
                                    *GRANT_VICTORY_TOKENS_REWARD
        = "com.vuviruzuvoruz.slots.rewards.GrantVictoryTokensReward", // amount
                                        *DRINK_REWARD = "com.vuviruzuvoruz.rnx.drinks.DrinkReward", // quantity
                                            *RANDOM_DRINK_REWARD = "com.vuviruzuvoruz.rnx.drinks.RandomDrinkReward", // quantity
                                                *SOCIAL_SPIN_REWARD
        = "com.vuviruzuvoruz.slots.rewards.SocialSpinReward", // quantity in collections, spins in the inbox
                                                    *RANDOM_SOCIAL_SPIN_REWARD
        = "com.vuviruzuvoruz.slots.rewards.RandomSocialSpinReward", // the same
                                                        *INVENTORY_REWARD
        = "com.vuviruzuvoruz.slots.rewards.GrantInventoryReward";

    std::string _type; // the server's name of the kind
    std::string _t; // short form of _type, used in requests between friends
    double specId = 0;
    int32_t quantity = 1;
    int64_t amount = 0, spins = 0, xp = 0;
    const std::string& grantType() const { return _type; }
    int64_t numSpins() const { return std::max<int64_t>(spins, quantity); } // of a gift of spins, which may tell them in either
    static void describe(Describe<GrantableGeneric>&);
};

}
