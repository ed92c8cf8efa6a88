#pragma once
#include "slots/classic/SlotsWindowMediator.h"
#include "slots/machine/MachinePart.h"

namespace mediator {

// A part of hand-built machines. After each spin the machine also calls the functions below, and the part plays the steps that
// belong to it. Parts register their listeners in setUp().
class ClassicPart : public MachinePart {
public:
    // Called in the order of a spin.
    virtual void spinEnds(const Answer&) { } // the reels have stopped, and nothing has been shown yet
    // The display of the win begins. Called once for each spin that pays.
    virtual void winShows(const Answer&, const WhatFollows&) { }
    virtual void tellWhatWaits(AfterSpin&) const { } // adds what this part still has to show or play
    // True: the step belongs to this part, which calls machine().goOn() at its end.
    virtual bool play(WhatFollows::Step) { return false; }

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
