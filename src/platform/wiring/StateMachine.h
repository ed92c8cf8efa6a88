#pragma once
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

// One state of a machine: the actions it accepts, and signals for those who work in it. They carry what perform() was given.
class State : public Scoped {
public:
    explicit State(std::string name);

    const std::string& name() const { return _name; }
    // "@bet_spin" pushes: the state that is left is remembered. "RETURN" goes back to the one remembered last. Without a target
    // the action leads to the state of its own name.
    void define(std::string_view action, std::string_view target = {});
    bool defines(std::string_view action) const; // by the name without the "@"

    Signal<const Value&> exitingGuard, enteringGuard, tearDown, entered;
    Signal<const std::string&, const Value&> cancelled; // reason and payload of the cancel, sent to the state that stays
    std::vector<Callback<State&>> postEnteredCallbacks; // after all who listen to `entered`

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

// Moves from state to state by actions. Guards may refuse a change with cancel(); then nothing was torn down.
class StateMachine : public Object {
public:
    void add(Ref<State>);
    State* find(std::string_view name) const;
    std::span<const Ref<State>> states() const { return _states; }
    State& current() const;

    void start(std::string_view name); // makes it the current one, without its entered phase
    // True when the action led to its state. One that the state lacks changes nothing. Asked for inside `entered`, `cancelled` or
    // a callback after them a change runs at once, to its end; inside a guard or `tearDown` it is refused.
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
