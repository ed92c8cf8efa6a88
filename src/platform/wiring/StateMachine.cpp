#include "wiring/StateMachine.h"
#include "base/Log.h"
#include <algorithm>

namespace {

const std::string returning = "RETURN";

void run(Signal<const Value&>& phase, const char* name, State& state, const Value& payload)
{
    log(Level::DEBUG, std::string("[FSM] Phase: ") + name + " // State: " + state.name());
    phase.dispatch(payload);
}

}

State::State(std::string name)
    : _name(std::move(name))
{
}

void State::define(std::string_view action, std::string_view target)
{
    bool isPush = action.starts_with('@');
    action.remove_prefix(isPush);
    Transition transition{std::string(action), std::string(target.empty() ? action : target), isPush};
    auto known = std::ranges::find(_transitions, action, &Transition::action);
    if (known == _transitions.end())
        _transitions.push_back(std::move(transition));
    else
        *known = std::move(transition);
}

const State::Transition* State::find(std::string_view action) const
{
    auto found = std::ranges::find(_transitions, action, &Transition::action);
    return found == _transitions.end() ? nullptr : &*found;
}

bool State::defines(std::string_view action) const
{
    return find(action);
}

// Ends the phase also if a listener throws.
class StateMachine::InPhase {
public:
    InPhase(StateMachine& machine, Phase phase)
        : _machine(machine)
    {
        _machine._phase = phase;
        _machine._refusal.reset();
    }
    ~InPhase() { _machine._phase = Phase::Idle; }

private:
    StateMachine& _machine;
};

void StateMachine::add(Ref<State> state)
{
    if (find(state->name()))
        throw std::logic_error("two states are called " + state->name());
    _states.push_back(std::move(state));
}

State* StateMachine::find(std::string_view name) const
{
    auto found = std::ranges::find(_states, name, [](const Ref<State>& state) { return std::string_view(state->name()); });
    return found == _states.end() ? nullptr : found->get();
}

State& StateMachine::current() const
{
    if (!_current)
        throw std::logic_error("the state machine was not started");
    return *_current;
}

void StateMachine::start(std::string_view name)
{
    State* state = find(name);
    if (!state)
        throw std::logic_error("no state is called " + std::string(name));
    _current = state;
    _returns.clear();
}

void StateMachine::disposing()
{
    for (auto& state : _states)
        state->dispose();
}

State* StateMachine::targetOf(const State::Transition* transition) const
{
    if (!transition)
        return nullptr;
    if (transition->action == returning)
        return _returns.empty() ? nullptr : _returns.back();
    return find(transition->target);
}

bool StateMachine::perform(std::string_view action, Value payload)
{
    if (isDisposed())
        return false;
    const Ref<StateMachine> kept(this);
    State& source = current();
    const State::Transition* transition = source.find(action);
    State* target = targetOf(transition);
    if (!target) {
        log(Level::DEBUG, "[FSM] " + source.name() + " has no way to " + std::string(action));
        return false;
    }
    if (_phase != Phase::Idle) {
        log(Level::WARNING, "[FSM] " + std::string(action) + " was refused: " + source.name() + " is being left");
        return false;
    }
    const bool isPush = transition->isPush, isReturn = transition->action == returning;

    if (auto refusal = askGuards(source, *target, payload)) {
        source.cancelled.dispatch(refusal->reason, refusal->payload);
        return false;
    }
    if (!isDisposed()) {
        InPhase phase(*this, Phase::TearDown);
        run(source.tearDown, "tearDown", source, payload);
    }
    if (isDisposed())
        return false;

    if (isPush)
        _returns.push_back(&source);
    if (isReturn)
        _returns.pop_back();
    _current = target;
    const uint64_t change = ++_changes;
    run(target->entered, "entered", *target, payload);
    for (size_t i = 0; i < target->postEnteredCallbacks.size() && change == _changes && !isDisposed(); ++i) {
        auto callback = target->postEnteredCallbacks[i];
        callback(*target);
    }
    return true;
}

std::optional<StateMachine::Refusal> StateMachine::askGuards(State& source, State& target, const Value& payload)
{
    InPhase phase(*this, Phase::Guard);
    run(source.exitingGuard, "exitingGuard", source, payload);
    if (!_refusal)
        run(target.enteringGuard, "enteringGuard", target, payload);
    return std::exchange(_refusal, std::nullopt);
}

void StateMachine::cancel(std::string reason, Value payload)
{
    if (_phase == Phase::Guard)
        _refusal = {std::move(reason), std::move(payload)};
    else
        log(Level::WARNING, "[FSM] cancelled outside a guard: " + reason);
}
