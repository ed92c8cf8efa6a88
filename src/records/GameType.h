#pragma once
#include <string>

namespace enums {

// The kinds of games, wherever the game names one.
struct GameType {
    static inline const std::string BLACKJACK = "BLACKJACK", SLOTS = "SLOTS", POKER = "POKER", BINGO = "BINGO",
                                    VIDEOPOKER = "VIDEOPOKER", KENO = "KENO", MAPSLOTS = "MAPSLOTS";
    static inline const std::string ALL = "ALL"; // none in particular
};

struct Product {
    static constexpr const char *SLOTS = "SLOTS", *CASINO = "CASINO", *VESPEROLL = "VESPEROLL", *BLACKJACK = "BLACKJACK",
                                *POKER = "POKER", *VIDEOPOKER = "VIDEOPOKER", *BINGO = "BINGO";
};

}
