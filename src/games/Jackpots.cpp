#include "games/Jackpots.h"
#include "machines/ThemeStates.h"
#include <algorithm>
#include <cmath>

namespace model {

void Jackpots::hear(const JackpotThemeStateModel& state, bool isOld)
{
    constexpr double minute = 60, untilDrop = 5; // seconds; first the players see who has won
    const double minuteAgo = state.pjCachedOneMinute, twoMinutesAgo = state.pjCachedTwoMinute;
    if (!isSet(twoMinutesAgo))
        return;
    const auto [found, isNew] = _pots.try_emplace(state.specId);
    Pot& pot = found->second;
    if (isNew)
        pot.amount = twoMinutesAgo;
    else if (state.lastWinnerWinTime.milliseconds > pot.lastWin)
        pot.drop = later(untilDrop, [this, &pot, twoMinutesAgo] { pot.restart(twoMinutesAgo, 0, now()); });
    const double shown = pot.at(now()), amount = pot.drop.isPending() ? shown : std::max(shown, twoMinutesAgo);
    pot.restart(amount, isNew && isOld ? 0 : std::max(0., minuteAgo - amount) / minute, now());
    pot.lastWin = std::max(pot.lastWin, state.lastWinnerWinTime.milliseconds); // not every answer contains it
}

double Jackpots::amount(int32_t specId) const
{
    const auto pot = _pots.find(specId);
    return pot == _pots.end() ? unset : std::floor(pot->second.at(now()));
}

void Jackpots::Pot::restart(double newAmount, double newGrowth, double now)
{
    amount = newAmount;
    growth = newGrowth;
    since = now;
}

double Jackpots::Pot::at(double time) const
{
    constexpr double longest = 180; // seconds without news, after which nobody knows how it goes on
    return amount + growth * std::min(time - since, longest);
}

}
