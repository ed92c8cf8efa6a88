#pragma once
#include "slots/machine/SlotsTemplateMediator.h"

namespace mediator {

// One part of what a machine's mediator does. What it begins in a state ends with that state.
class MachinePart : public Scoped {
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

}
