#pragma once
#include "core/ProcessManager.h"
#include "wiring/StateMachine.h"

namespace util::statemachine {

// A state with a clock of its own, under its name. Calls, animations and listeners of one visit end when it is left.
class ZAZState : public State {
public:
    explicit ZAZState(std::string name);

    // For owners who work in it: state.processManager().clock().after(0.5, ...), signal.add(state.visit().bind(...)).
    processes::MiniProcessManager& processManager() const { return *_processManager; }
    Scope& visit() { return scope(); }
    FrameClock& clock() override { return _processManager->clock(); }

protected:
    virtual void clearLocalVars() { } // what a state keeps of one visit
    void disposing() override;

private:
    void leave();

    const Ref<processes::MiniProcessManager> _processManager;
    Scope _always; // outlives the visits
};

class ZAZStateMachine : public StateMachine {
public:
    ZAZState* getState(std::string_view name) const { return static_cast<ZAZState*>(find(name)); }
};

}
