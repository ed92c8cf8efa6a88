#pragma once
#include "slots/machine/SlotsTemplateMediator.h"
#include "wiring/Injector.h"

namespace mediator {

// One part of what a machine's mediator does. What it begins in a state ends with that state.
//
// A feature adds its own to every machine in its install function: mediator::addMachinePart<mediator::SocialSpins>(k.injector).
// The constructor takes the machine and says what the part does in which states (onEnter, onLeave, and guards that may
// machine.refuse()); members are injected afterwards. Spins of other kinds go through machine.spins().start().
class MachinePart : public Scoped {
public:
    virtual void setUp() { } // the player sits, all controls are there, and the intro is still to come

    // Between the reels' stop and what the spin has won, not in free spins. True when the part has something to show first: it
    // has then changed to a state that returns here, and the win follows on that return.
    virtual bool showsBeforeWin() { return false; }

    // The player wants to leave. False: the part asks him first, and calls machine.leaveTable() when he is sure.
    virtual bool letsPlayerGo() { return true; }

protected:
    using Answer = SlotsTemplateMediator::Answer;
    explicit MachinePart(SlotsTemplateMediator& machine)
        : _machine(machine)
    {
    }

    view::SlotsTemplateView& view() const { return _machine.view(); }
    const dataModel::spec::SlotMachineSpec& spec() const { return _machine.spec(); }
    sounds::MiniSoundManager& sounds() const { return *view().localSoundManager(); }
    FrameClock& clock() override { return view().clock(); }

    template <class F> void onEnter(std::string_view state, F function) { listen(_machine.state(state).entered, std::move(function)); }
    template <class F> void onLeave(std::string_view state, F function) { listen(_machine.state(state).tearDown, std::move(function)); }

    template <class F> auto whileHere(F function) const { return _machine.state().visit().bind(std::move(function)); }
    template <class S, class F> void listenHere(S& signal, F function) { signal.add(whileHere(std::move(function))); }
    template <class S, class F> void listenOnceHere(S& signal, F function) { signal.addOnce(whileHere(std::move(function))); }
    template <class F> Call laterHere(double seconds, F function)
    {
        return _machine.state().processManager().clock().after(seconds, whileHere(std::move(function)));
    }

    SlotsTemplateMediator& _machine;
};

// What other features add to each machine, in the order of their coming.
struct MachineParts {
    std::vector<Ref<MachinePart> (*)(Injector&, SlotsTemplateMediator&)> makers;
};

template <class P> void addMachinePart(Injector& injector)
{
    injector.singleton<MachineParts>();
    injector.get<MachineParts>().makers.push_back(
        [](Injector& maker, SlotsTemplateMediator& machine) -> Ref<MachinePart> { return maker.make<P>(machine); });
}

}
