#pragma once
#include "../Kept.h"

namespace house {

// How long a player has played, in milliseconds: since the last break, and today.
struct PlayTime {
    double last = kept("lastPlayed", last), session = kept("playedSinceBreak", session);
    bool isResting = kept("isResting", isResting); // since `last` the player may not play
    double today = kept("playedThatDay", today), day = kept("playingDay", day);

    void count(double now); // the time since `last`
};

}
