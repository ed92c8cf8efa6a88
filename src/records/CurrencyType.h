#pragma once

namespace enums {

// The names of the currencies in the server's data.
struct CurrencyType {
    static constexpr const char *CHIPS = "CHIPS", *ZOL_TS = "ZOL_TS", *VICTORY_TOKENS = "VICTORY_TOKENS",
                                *BINGO_BEANS = "BINGO_BEANS", *TOURNAMENT_ENTRY_TOKEN = "TOURNAMENT_ENTRY_TOKEN",
                                *SNG_ENTRY = "SNG_ENTRY", *VIP_SUBSCRIPTION_AWARD = "VIP_SUBSCRIPTION_AWARD";
};

// Names of what rewards can contain. The premium currency is called ZOLTS here, but ZOL_TS in CurrencyType; both mean the same.
struct GrantType {
    static constexpr const char *CHIPS = "CHIPS", *BINGO_BEANS = "BINGO_BEANS", *XP = "XP",
                                *TOURNAMENT_CHIPS = "TOURNAMENT_CHIPS", *ZOLTS = "ZOLTS", *VICTORY_TOKENS = "VICTORY_TOKENS",
                                *VIP_POINTS = "VIP_POINTS", *SOCIAL_SPINS = "SOCIAL_SPINS", *INVENTORY = "INVENTORY",
                                *TOURNAMENT_ENTRY_TOKEN = "TOURNAMENT_ENTRY_TOKEN", *SNG_ENTRY = "SNG_ENTRY",
                                *COLLECTIBLE = "COLLECTIBLE", *COMPLETECOLLECTION = "COMPLETECOLLECTION",
                                *DAILYCCREWARD = "DAILYCCREWARD", *VIP_SUBSCRIPTION_AWARD = "VIP_SUBSCRIPTION_AWARD";
};

// The network of a player's account. The last one is the game's own and includes guests.
struct Network {
    static constexpr const char *FACEBOOK = "FACEBOOK", *WEB = "WEB", *GOOGLE = "GOOGLE", *KESTRIMO_GAMES = "KESTRIMO_GAMES";
};

}
