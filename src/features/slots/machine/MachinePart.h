#pragma once
#include "slots/machine/SlotMachineMediator.h"
#include "wiring/Injector.h"

namespace mediator {

enum class SpinKind { Bet, Free, Social }; // paid by the player; won at this machine; given by another player

// Base of everything that a slot machine does beside its reels, for all kinds of machines. The machine calls the functions below.
//
// Any room can add a part to every machine in its install function: mediator::addMachinePart<mediator::Seats>(k.injector).
// The constructor takes the machine; members are injected afterwards.
class MachinePart : public Scoped {
public:
    // Called in the order of a visit.
    virtual void setUp() { } // the player has a seat, all controls exist, and the intro has not begun
    virtual void introEnds(bool /*wasSeen*/) { } // wasSeen: the player hasn't skipped it
    virtual void turnsTo(SpinKind) { } // the kind of the following spins; for free spins called before their intro
    virtual bool allowsBet() { return true; } // false: the player can't start a spin now
    virtual bool letsNextSpinFollow() { return true; } // false: the next automatic spin waits, and the machine asks again
    virtual void spinBegins(SpinKind) { }
    // Called between the stop of the reels and the display of the win, except for free spins. If the player has found something
    // that is shown first, the part calls SlotMachineMediator::waitFor() and returns the find's id. The win follows.
    virtual std::optional<int32_t> showsBeforeWin() { return std::nullopt; }
    // A big win or the jackpot covers the machine. Template machines don't tell the totals of free spins and bonus games.
    virtual void greatWinShows(bool /*isShown*/) { }
    virtual void rests() { } // no spin is running, and everything has been shown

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

// The parts that rooms add to every machine, in the order of their installation.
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
