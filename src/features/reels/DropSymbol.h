#pragma once
#include "reels/BaseSymbol.h"

namespace util {

// A symbol that falls, lands on its place and bounces there. Lengths in points, times in seconds.
class DropSymbol : public BaseSymbol {
public:
    enum State : uint8_t { SYMBOL_STATE_DROPPING, SYMBOL_STATE_BOUNCING, SYMBOL_STATE_STOPPED, SYMBOL_STATE_STUCK };

    DropSymbol() = default;
    bool advance(double seconds); // true: it touches its floor for the first time
    bool rests() const { return symbolState == stopState; }

    State symbolState = SYMBOL_STATE_STOPPED;
    State stopState = SYMBOL_STATE_STOPPED; // as which it will rest
    double delay = 0; // before it moves
    double floor = 0;
    double gravity = 0, velocity = 0, maxVelocity = 0; // downwards
    double bounciness = 0, bounceThreshold = 0;
    double rotationRate = 0;
    int symbolSubIndex = 0; // rows of the same tall symbol that stand above it

    bool anticipating = false; // its reel may bring what starts something
    bool showAnticipationSparkle = false; // it is that itself
    bool isStuck = false; // the server keeps it in its cell
    bool sticky() const { return isStuck && spec->sticky; }
    static void describe(Describe<DropSymbol>&);
};

}
