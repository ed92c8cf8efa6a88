#include "PlayTime.h"
#include <cmath>

namespace house {

void PlayTime::count(double now)
{
    // After longestPause the time doesn't count as played, and after shortestBreak, which the player is told, a new session
    // begins.
    constexpr double minute = 60'000, wholeDay = 24 * 60 * minute, longestPause = 5 * minute, shortestBreak = 15 * minute;
    if (const double date = std::floor(now / wholeDay); day != date)
        today = 0, day = date;
    const double passed = now - last;
    if (passed >= shortestBreak)
        session = 0;
    else if (!isResting && passed > 0 && passed < longestPause)
        session += passed, today += passed;
}

}
