#pragma once
#include "reels/BaseSymbol.h"

namespace util {

// A symbol of DropReel: falls, lands in its cell and bounces there. Lengths in points, times in seconds.
class DropSymbol : public BaseSymbol {
public:
    enum State : uint8_t { SYMBOL_STATE_DROPPING, SYMBOL_STATE_BOUNCING, SYMBOL_STATE_STOPPED, SYMBOL_STATE_STUCK };

    DropSymbol() = default;
    bool advance(double seconds); // true: the symbol touches its floor for the first time
    bool rests() const { return symbolState == stopState; }

    State symbolState = SYMBOL_STATE_STOPPED;
    State stopState = SYMBOL_STATE_STOPPED; // the state in which it comes to rest
    double delay = 0; // until it starts to fall
    double floor = 0;
    double gravity = 0, velocity = 0, maxVelocity = 0; // downwards
    double bounciness = 0, bounceThreshold = 0;
    double rotationRate = 0;
    int symbolSubIndex = 0; // how many rows of the same tall symbol are above this cell

    bool anticipating = false; // its reel lands later, since it may complete a bonus game or free spins
    bool showAnticipationSparkle = false; // it is one of the symbols that start the bonus game or the free spins
    bool isStuck = false; // the server keeps it in its cell
    bool sticky() const { return isStuck && spec->sticky; }
    static void describe(Describe<DropSymbol>&);
};

}
