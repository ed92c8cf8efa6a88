#pragma once
#include "../Kept.h"
#include <algorithm>

namespace house {

// A guest's state in the bingo halls.
struct BingoPlayer {
    double beans = kept("bingoBeans", beans, 60);
    bool isPlaying = false; // has cards in the current round
    double wonBeans = 0, wonChips = 0; // by the last cards: the client hides it until the player has seen the results
    int hall = 0; // 0: in none

    void refillBeans() // makes sure that there are enough for the next cards
    {
        constexpr double leastBeans = 12;
        if (!isPlaying)
            beans = std::max(beans, leastBeans);
    }
};

}
