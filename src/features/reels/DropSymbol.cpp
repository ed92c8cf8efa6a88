#include "reels/DropSymbol.h"
#include "reflect/Describe.h"

namespace util {

bool DropSymbol::advance(double seconds)
{
    if (delay > seconds) {
        delay -= seconds;
        return false;
    }
    seconds -= std::exchange(delay, 0);
    if (rests())
        return false;
    setRotation(rotation() + rotationRate * seconds);
    velocity = std::min(velocity + gravity * seconds, maxVelocity);
    setY(y() + velocity * seconds);
    if (y() < floor)
        return false;

    setY(floor);
    const bool isFirst = symbolState != SYMBOL_STATE_BOUNCING;
    velocity = velocity > bounceThreshold ? -velocity * bounciness : 0;
    symbolState = velocity == 0 ? stopState : SYMBOL_STATE_BOUNCING;
    return isFirst;
}

void DropSymbol::describe(Describe<DropSymbol>& c)
{
    c.base<BaseSymbol>();
}

}
