#pragma once
#include "slots/classic/SlotsWindowMediator.h"
#include "slots/machine/MachinePart.h"

namespace mediator {

// One job of a classic machine. Besides the moments of all machines it hears of those of a spin that has ended, and plays the
// steps that are its own. What it registers and listens to begins in setUp().
class ClassicPart : public MachinePart {
public:
    // In the order of a spin.
    virtual void spinEnds(const Answer&) { } // its reels stand, and nothing is shown yet
    virtual void winShows(const Answer&, const WhatFollows&) { } // it begins to be shown; this comes once for each spin that pays
    virtual void tellWhatWaits(AfterSpin&) const { } // what the part still has to show or to play
    virtual bool play(WhatFollows::Step) { return false; } // true: it is the part's own, which calls machine().goOn() behind it

protected:
    explicit ClassicPart(SlotsWindowMediator& machine)
        : MachinePart(machine)
        , _machine(machine)
    {
    }
    SlotsWindowMediator& machine() const { return _machine; }
    view::SlotsWindow& view() const { return _machine.view(); }

private:
    SlotsWindowMediator& _machine;
};

}
