#include "slots/classic/Celebrations.h"

namespace mediator {

Celebrations::Celebrations(SlotsWindowMediator& machine)
    : ClassicPart(machine)
{
}

void Celebrations::spinEnds(const Answer&)
{
    _hasJackpotWin = _hasBigWin = false;
}

void Celebrations::tellWhatWaits(AfterSpin& now) const
{
    now.hasJackpot = _hasJackpotWin;
    now.hasBigWin = _hasBigWin;
}

void Celebrations::winShows(const Answer&, const WhatFollows&)
{
    view().playSound("winSound");
}

bool Celebrations::play(WhatFollows::Step)
{
    return false;
}

void Celebrations::showPayout(double, Kind, Callback<> complete)
{
    later(0, [complete] { complete(); });
}

}
