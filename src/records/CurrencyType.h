#pragma once

namespace enums {

// The currencies, as they travel.
struct CurrencyType {
    static constexpr const char *CHIPS = "CHIPS", *ZOL_TS = "ZOL_TS", *VICTORY_TOKENS = "VICTORY_TOKENS",
                                *BINGO_BEANS = "BINGO_BEANS", *TOURNAMENT_ENTRY_TOKEN = "TOURNAMENT_ENTRY_TOKEN",
                                *SNG_ENTRY = "SNG_ENTRY", *VIP_SUBSCRIPTION_AWARD = "VIP_SUBSCRIPTION_AWARD";
};

// What can be granted. The premium currency is ZOLTS here and ZOL_TS among the currencies; both mean the same purse.
struct GrantType {
    static constexpr const char *CHIPS = "CHIPS", *BINGO_BEANS = "BINGO_BEANS", *XP = "XP",
                                *TOURNAMENT_CHIPS = "TOURNAMENT_CHIPS", *ZOLTS = "ZOLTS", *VICTORY_TOKENS = "VICTORY_TOKENS",
                                *VIP_POINTS = "VIP_POINTS", *SOCIAL_SPINS = "SOCIAL_SPINS", *INVENTORY = "INVENTORY",
                                *TOURNAMENT_ENTRY_TOKEN = "TOURNAMENT_ENTRY_TOKEN", *SNG_ENTRY = "SNG_ENTRY",
                                *COLLECTIBLE = "COLLECTIBLE", *COMPLETECOLLECTION = "COMPLETECOLLECTION",
                                *DAILYCCREWARD = "DAILYCCREWARD", *VIP_SUBSCRIPTION_AWARD = "VIP_SUBSCRIPTION_AWARD";
};

// Where a player's account belongs; the last is the game's own, guests among them.
struct Network {
    static constexpr const char *FACEBOOK = "FACEBOOK", *WEB = "WEB", *GOOGLE = "GOOGLE", *KESTRIMO_GAMES = "KESTRIMO_GAMES";
};

}
