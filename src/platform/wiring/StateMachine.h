#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

// A state: the actions that it accepts, and signals for its phases, which carry the payload of perform().
class State : public Scoped {
public:
    explicit State(std::string name);

    const std::string& name() const { return _name; }
    // An action with "@", like "@bet_spin", remembers the state that is left; the action "RETURN" leads back to the state
    // remembered last. Without a target the action leads to the state of the same name.
    void define(std::string_view action, std::string_view target = {});
    bool defines(std::string_view action) const; // by the name without the "@"

    Signal<const Value&> exitingGuard, enteringGuard, tearDown, entered;
    Signal<const std::string&, const Value&> cancelled; // reason and payload of cancel(); dispatched by the state that stays
    std::vector<Callback<State&>> postEnteredCallbacks; // called after the listeners of `entered`

private:
    friend class StateMachine;
    struct Transition {
        std::string action, target;
        bool isPush;
    };
    const Transition* find(std::string_view action) const;

    const std::string _name;
    std::vector<Transition> _transitions;
};

// Changes between states by actions. Listeners of the guard signals can refuse a change with cancel().
class StateMachine : public Object {
public:
    void add(Ref<State>);
    State* find(std::string_view name) const;
    std::span<const Ref<State>> states() const { return _states; }
    State& current() const;

    void start(std::string_view name); // makes the state current without dispatching `entered`
    // True if the state has changed. An action that the current state doesn't define has no effect. A change that is requested
    // during `entered`, `cancelled` or a callback after them runs at once; during a guard or `tearDown` it is refused.
    bool perform(std::string_view action, Value payload = {});
    void cancel(std::string reason, Value payload = {}); // from a guard only

protected:
    void disposing() override;

private:
    enum class Phase { Idle, Guard, TearDown };
    struct Refusal {
        std::string reason;
        Value payload;
    };
    class InPhase;

    State* targetOf(const State::Transition*) const;
    std::optional<Refusal> askGuards(State& source, State& target, const Value& payload);

    std::vector<Ref<State>> _states;
    std::vector<State*> _returns;
    State* _current = nullptr;
    Phase _phase = Phase::Idle;
    std::optional<Refusal> _refusal;
    uint64_t _changes = 0;
};
