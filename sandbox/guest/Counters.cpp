#include "Counters.h"
#include <cmath>

namespace house {

namespace {

double hourOf(double time)
{
    return std::floor(time / 3'600'000);
}

}

double Counters::of(std::string_view what) const
{
    const auto found = _all.find(what);
    return found == _all.end() ? 0 : found->second;
}

void Counters::countSpin(double payout, bool isPaid, double now)
{
    beginHour(now);
    ++_all[isPaid ? "spins" : "otherSpins"];
    _all["winnings"] += payout;
    _all["wins"] += payout > 0;
    _all["largest"] = std::max(_all["largest"], payout);
}

void Counters::countRound(bool isWon)
{
    ++_all["rounds"];
    _all["roundsWon"] += isWon;
}

double Counters::gain(double now, bool atTables) const
{
    if (hourOf(now) != _hour.begun)
        return 0;
    return atTables ? of("handsGain") - _hour.handsGain : of("winnings") - _hour.winnings;
}

void Counters::beginHour(double now)
{
    if (const double begun = hourOf(now); begun != _hour.begun)
        _hour = {begun, _all["winnings"], _all["handsGain"]};
}

}
