#pragma once
#include "slots/machine/SlotMachineMediator.h"
#include "wiring/Injector.h"

namespace mediator {

enum class SpinKind { Bet, Free, Social }; // by whom it is paid: the player, the house, a neighbour

// One part of what a slot machine does, of whatever kind the machine is. It hears of the moments below, and asks the machine for
// what it needs.
//
// A feature adds its own to every machine in its install function: mediator::addMachinePart<mediator::Seats>(k.injector). The
// constructor takes the machine; members are injected afterwards.
class MachinePart : public Scoped {
public:
    // In the order of a visit.
    virtual void setUp() { } // the player sits, all controls are there, and the intro is still to come
    virtual void introEnds(bool /*wasSeen*/) { } // or the player has cut it short
    virtual void turnsTo(SpinKind) { } // what is played from now on; a series of free spins begins before its first one
    virtual bool allowsBet() { return true; } // the player wants to spin
    virtual bool letsNextSpinFollow() { return true; } // of automatic spins; false: it waits, and is asked for again
    virtual void spinBegins(SpinKind) { }
    // Between the reels' stop and what the spin has won, not in free spins. True when the part has something to show first, and
    // lets the machine wait for it: see SlotMachineMediator::waitFor(). The win follows.
    virtual bool showsBeforeWin() { return false; }
    virtual void greatWinShows(bool /*isShown*/) { } // over the machine
    virtual void rests() { } // nobody spins, and all has been shown

protected:
    using Answer = SlotMachineMediator::Answer;
    explicit MachinePart(SlotMachineMediator& machine)
        : _machine(machine)
    {
    }

    SlotMachineMediator& machine() const { return _machine; }
    view::SlotMachineView& view() const { return _machine.view(); }
    const dataModel::spec::SlotMachineSpec& spec() const { return _machine.spec(); }
    sounds::MiniSoundManager& sounds() const { return *view().localSoundManager(); }
    FrameClock& clock() override { return view().clock(); }

private:
    SlotMachineMediator& _machine;
};

// What other features add to each machine, in the order of their coming.
struct MachineParts {
    std::vector<Ref<MachinePart> (*)(Injector&, SlotMachineMediator&)> makers;
};

template <class P> void addMachinePart(Injector& injector)
{
    injector.singleton<MachineParts>();
    injector.get<MachineParts>().makers.push_back(
        [](Injector& maker, SlotMachineMediator& machine) -> Ref<MachinePart> { return maker.make<P>(machine); });
}

}
