#pragma once
#include "games/ZAZState.h"
#include "wiring/CommandMap.h"

namespace util::statemachine {

// Builds a state machine from JSON. A state is either an object with commands for its phases:
//   {"initial": "idle", "states": [{"name": "idle", "transitions": [{"action": "@bet_spin"}], "entered": [...]}]}
// or a name, with all transitions in a list of their own:
//   {"initial": "WAIT", "states": ["WAIT", "DEAL"], "transitions": [{"from": "WAIT", "to": "DEAL"}]}
// Throws DataError for invalid data.
class SignalJSONStateDecoder {
public:
    static constexpr const char* COMMAND_CLASS_NOT_REGISTERED = "These commands need to be added to the StateDecoder: ";
    static constexpr const char* COMMAND_CLASS_CAN_BE_MAPPED_ONCE_ONLY_TO_SAME_SIGNAL
        = "A command class can be mapped once only to the same signal: ";
    static constexpr const char* ILLEGAL_FALLBACK_COMMAND_DECLARATION
        = "Fallback commands can not be declared for this transition phase: ";

    SignalJSONStateDecoder(const Value& data, Injector&, CommandMap&);
    void setData(const Value&);
    const Value& getData() const { return _data; } // omitted names and targets of transitions are filled in

    // Registers a class that the data may name: a command, a guard or a state. addClass() returns false if the name is registered
    // already.
    template <class C> bool addClass()
    {
        if constexpr (requires { &C::approve; })
            return add({typeKey<C>.name, std::nullopt, guardClass<C>()});
        else
            return add({typeKey<C>.name, commandClass<C>(), std::nullopt});
    }
    template <class S> void addStateClass()
    {
        _stateClasses[dotted(typeKey<S>.name)] = [](std::string name) -> Ref<ZAZState> { return make<S>(std::move(name)); };
    }

    bool hasClass(std::string_view name) const { return find(name); }

    std::vector<Ref<ZAZState>> getStateList();
    Ref<ZAZState> decodeState(const Value&); // one state of the first form
    Ref<ZAZState> decodeStateFromName(const std::string& name); // one state of the second form
    bool isInitial(std::string_view name) const { return _data["initial"] == name; }
    Ref<ZAZStateMachine> build(); // starts in the initial state

private:
    struct ClassBag {
        std::string_view name; // "command.slots::SpinCommand"; data may also use dots, or only the last part
        std::optional<CommandClass> command;
        std::optional<GuardClass> guard;
    };
    static std::string dotted(std::string_view name);
    bool add(ClassBag);
    const ClassBag* find(std::string_view name) const;
    const ClassBag* wanted(const Value& name, bool isGuard); // null: unknown name, which is added to _missing

    void mapSignals(ZAZState&, const Value&);
    void mapCommand(BaseSignal&, const Value& entry, bool isGuardPhase);

    Value _data;
    Injector& _injector;
    CommandMap& _commands;
    std::vector<ClassBag> _classes;
    std::map<std::string, Ref<ZAZState> (*)(std::string name), std::less<>> _stateClasses;
    std::vector<std::string> _missing;
};

}
