#pragma once
#include "core/ProcessManager.h"
#include "wiring/StateMachine.h"

namespace util::statemachine {

// A state with its own clock. Calls, tweens and listeners that are bound to visit() end when the state is left.
class ZAZState : public State {
public:
    explicit ZAZState(std::string name);

    // For code outside of the state: state.processManager().clock().after(0.5, ...), signal.add(state.visit().bind(...)).
    processes::MiniProcessManager& processManager() const { return *_processManager; }
    Scope& visit() { return scope(); }
    FrameClock& clock() override { return _processManager->clock(); }

protected:
    virtual void clearLocalVars() { } // resets members that belong to one visit
    void disposing() override;

private:
    void leave();

    const Ref<processes::MiniProcessManager> _processManager;
    Scope _always; // not cleared when the state is left
};

class ZAZStateMachine : public StateMachine {
public:
    ZAZState* getState(std::string_view name) const { return static_cast<ZAZState*>(find(name)); }
    template <class F> void forAllStates(F function) const
    {
        for (const Ref<State>& state : states())
            function(static_cast<ZAZState&>(*state));
    }
};

}
