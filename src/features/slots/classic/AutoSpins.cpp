#include "slots/classic/AutoSpins.h"
#include "slots/classic/Spins.h"

namespace mediator {

AutoSpins::AutoSpins(SlotsWindowMediator& machine)
    : ClassicPart(machine)
{
}

void AutoSpins::tellWhatWaits(AfterSpin& now) const
{
    now.autoSpins = _autoplayCount;
}

bool AutoSpins::play(WhatFollows::Step step)
{
    if (step != WhatFollows::AutoSpin)
        return false;
    if (_autoplayCount <= 0)
        machine().goOn();
    else if (machine().spins().mainAction(Spins::Autoplay))
        --_autoplayCount;
    return true;
}

void AutoSpins::start(int count)
{
    stopSocialSpins();
    _autoplayCount = count;
    play(WhatFollows::AutoSpin);
}

void AutoSpins::stop()
{
    _autoplayCount = 0;
}

void AutoSpins::stopSocialSpins()
{
    _usesSocialSpins = false;
}

}
