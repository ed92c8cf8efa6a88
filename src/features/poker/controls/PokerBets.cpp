#include "poker/controls/PokerBets.h"
#include "poker/PokerEnums.h"
#include <algorithm>
#include <cmath>

namespace util::PokerBets {

using namespace constants::poker::PokerEnums;

bool hasRoomForRaises(const Round& r)
{
    constexpr int mostRaises = 4;
    const bool isDuel = r.boardCards == 5 && r.playersInHand == 2; // the last two players may raise without limit
    return r.raises < mostRaises || isDuel;
}

bool mayRaise(const Round& r)
{
    return r.balance > r.owed() && r.playersWithChips > 1 && (!r.isLimit || hasRoomForRaises(r));
}

double fixedRaise(const Round& r)
{
    const double step = r.firstSmallBlind * (r.boardCards > 3 ? 4 : 2);
    return std::min(r.allIn(), hasRoomForRaises(r) ? r.toMatch + step : step);
}

bool countsInBlinds(const Round& r)
{
    return r.boardCards == 0 && r.toMatch == r.bigBlind;
}

double Range::share(double amount) const
{
    return std::clamp((amount - least) / (most - least), 0., 1.);
}

Range raises(const Round& r)
{
    return {std::min(r.toMatch + r.step, r.allIn()), r.allIn()};
}

double preset(int32_t button, const Round& r, double most)
{
    if (button == RAISE_MAX)
        return most;
    const bool inBlinds = countsInBlinds(r);
    const double whole = inBlinds ? 4 * r.blind() : r.toMatch + r.pots;
    const double share = button == RAISE_3_LEVEL ? 1
        : button == RAISE_2_LEVEL                ? 0.75
        : button == RAISE_1_LEVEL && inBlinds    ? 0.625
                                                 : 0.5;
    return std::min({std::ceil(share * whole), r.balance, most});
}

}
