#pragma once
#include "../Kept.h"
#include <algorithm>

namespace house {

// A guest's state in the bingo halls.
struct BingoPlayer {
    double beans = kept("bingoBeans", beans, 60);
    bool isPlaying = false; // he has cards in the current round
    double wonBeans = 0, wonChips = 0; // by his last cards: the client hides it until he has seen the results
    int hall = 0; // 0: he is in none

    void refillBeans() // gives him enough for the next cards if he has too few
    {
        constexpr double leastBeans = 12;
        if (!isPlaying)
            beans = std::max(beans, leastBeans);
    }
};

}
