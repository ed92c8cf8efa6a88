#pragma once
#include "slots/machine/MachinePart.h"
#include "slots/template/SlotsTemplateMediator.h"

namespace mediator {

// A part of machines whose play is a state machine. Its constructor says what it does in which states (onEnter, onLeave, and
// guards that may refuse()). What it begins in a state ends with it. Spins of other kinds go through spins().start().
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
