#pragma once
#include "games/ZAZState.h"
#include "wiring/CommandMap.h"

namespace util::statemachine {

// Builds the states of a machine from data: either objects, with commands for their phases,
//   {"initial": "idle", "states": [{"name": "idle", "transitions": [{"action": "@bet_spin"}], "entered": [...]}]}
// or names, with their transitions beside them:
//   {"initial": "WAIT", "states": ["WAIT", "DEAL"], "transitions": [{"from": "WAIT", "to": "DEAL"}]}
// Data that make no machine are a DataError.
class SignalJSONStateDecoder {
public:
    static constexpr const char* COMMAND_CLASS_NOT_REGISTERED = "These commands need to be added to the StateDecoder: ";
    static constexpr const char* COMMAND_CLASS_CAN_BE_MAPPED_ONCE_ONLY_TO_SAME_SIGNAL
        = "A command class can be mapped once only to the same signal: ";
    static constexpr const char* ILLEGAL_FALLBACK_COMMAND_DECLARATION
        = "Fallback commands can not be declared for this transition phase: ";

    SignalJSONStateDecoder(const Value& data, Injector&, CommandMap&);
    void setData(const Value&);
    const Value& getData() const { return _data; } // with the targets that were left out

    // What data may name: commands and their guards, and classes of states. False for one that is known.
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

    std::vector<Ref<ZAZState>> getStateList();
    Ref<ZAZStateMachine> build(); // with its initial state current

private:
    struct ClassBag {
        std::string_view name; // "command.slots::SpinCommand" and its shorter forms mean it
        std::optional<CommandClass> command;
        std::optional<GuardClass> guard;
    };
    static std::string dotted(std::string_view name);
    bool add(ClassBag);
    const ClassBag* find(std::string_view name) const;
    const ClassBag* wanted(const Value& name, bool isGuard); // or it is noted as missing

    Ref<ZAZState> decodeState(const Value&);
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
