#pragma once
#include <string>

namespace enums {

// The names of the games in data and requests.
struct GameType {
    static inline const std::string BLACKJACK = "BLACKJACK", SLOTS = "SLOTS", POKER = "POKER", BINGO = "BINGO",
                                    VIDEOPOKER = "VIDEOPOKER", KENO = "KENO", MAPSLOTS = "MAPSLOTS";
    static inline const std::string ALL = "ALL"; // no particular game
};

struct ClientPlatform {
    static constexpr const char *WEB = "WEB", *IOS = "IOS", *ANDROID = "ANDROID";
};

struct Product {
    static constexpr const char *SLOTS = "SLOTS", *CASINO = "CASINO", *VESPEROLL = "VESPEROLL", *BLACKJACK = "BLACKJACK",
                                *POKER = "POKER", *VIDEOPOKER = "VIDEOPOKER", *BINGO = "BINGO";
};

}
