#pragma once
#include "slots/machine/MachinePart.h"
#include "slots/template/SlotsTemplateMediator.h"

namespace mediator {

// A part of template machines. In its constructor it registers what it does in which states, with onEnter(), onLeave() and
// guards, which may call refuse(). The functions whose names contain "Here" register listeners and timers that end with the
// current state. Spins are started with spins().start().
class TemplatePart : public MachinePart {
protected:
    explicit TemplatePart(SlotsTemplateMediator& machine)
        : MachinePart(machine)
        , _machine(machine)
    {
    }

    view::SlotsTemplateView& view() const { return _machine.view(); }

    template <class F> void onEnter(std::string_view state, F function)
    {
        listen(_machine.state(state).entered, std::move(function));
    }
    template <class F> void onLeave(std::string_view state, F function)
    {
        listen(_machine.state(state).tearDown, std::move(function));
    }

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
