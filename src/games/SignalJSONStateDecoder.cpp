#include "games/SignalJSONStateDecoder.h"
#include "base/Error.h"
#include <algorithm>

namespace util::statemachine {

namespace {

std::string required(const Value& owner, std::string_view key)
{
    if (owner[key].kind() != Value::Kind::Text)
        throw DataError("a state machine's \"" + std::string(key) + "\" is missing");
    return owner[key].toText();
}

const Value& requiredList(const Value& owner, std::string_view key)
{
    if (owner[key].kind() != Value::Kind::List)
        throw DataError("a state machine's list of \"" + std::string(key) + "\" is missing");
    return owner[key];
}

// Fills in a missing key of each entry with the value of another one, without a leading "@".
Value completed(const Value& list, std::string_view missing, std::string_view from)
{
    Value all = Value::list();
    for (Value entry : list.items()) {
        std::string name = entry[from].textOr("");
        if (name.starts_with('@'))
            name.erase(0, 1);
        if (entry[missing].isNone() && !name.empty())
            entry.set(missing, name);
        all.add(std::move(entry));
    }
    return all;
}

}

SignalJSONStateDecoder::SignalJSONStateDecoder(const Value& data, Injector& injector, CommandMap& commands)
    : _injector(injector)
    , _commands(commands)
{
    setData(data);
}

void SignalJSONStateDecoder::setData(const Value& data)
{
    _data = data;
    if (data.has("transitions")) {
        _data.set("transitions", completed(data["transitions"], "name", "to"));
        return;
    }
    Value states = Value::list();
    for (Value state : requiredList(data, "states").items()) {
        state.set("transitions", completed(requiredList(state, "transitions"), "target", "action"));
        states.add(std::move(state));
    }
    _data.set("states", states);
}

// Classes

std::string SignalJSONStateDecoder::dotted(std::string_view name)
{
    std::string text(name);
    for (size_t at; (at = text.find("::")) != text.npos;)
        text.replace(at, 2, ".");
    return text;
}

const SignalJSONStateDecoder::ClassBag* SignalJSONStateDecoder::find(std::string_view name) const
{
    const std::string wanted = dotted(name);
    const auto found = std::ranges::find_if(_classes, [&](const ClassBag& each) {
        const std::string known = dotted(each.name);
        return known == wanted || known.substr(known.rfind('.') + 1) == wanted;
    });
    return found == _classes.end() ? nullptr : &*found;
}

bool SignalJSONStateDecoder::add(ClassBag bag)
{
    if (find(bag.name))
        return false;
    _classes.push_back(bag);
    return true;
}

const SignalJSONStateDecoder::ClassBag* SignalJSONStateDecoder::wanted(const Value& name, bool isGuard)
{
    const ClassBag* found = find(name.textOr(""));
    if (found && (isGuard ? found->guard.has_value() : found->command.has_value()))
        return found;
    _missing.push_back(name.toText());
    return nullptr;
}

// States

std::vector<Ref<ZAZState>> SignalJSONStateDecoder::getStateList()
{
    std::vector<Ref<ZAZState>> states;
    for (const Value& each : requiredList(_data, "states").items())
        states.push_back(_data.has("transitions") ? decodeStateFromName(each.toText()) : decodeState(each));
    return states;
}

Ref<ZAZState> SignalJSONStateDecoder::decodeStateFromName(const std::string& name)
{
    auto state = make<ZAZState>(name);
    for (const Value& transition : _data["transitions"].items()) {
        if (transition["from"] == name)
            state->define(transition["name"].toText(), required(transition, "to"));
    }
    return state;
}

Ref<ZAZState> SignalJSONStateDecoder::decodeState(const Value& data)
{
    const std::string name = required(data, "name");
    Ref<ZAZState> state;
    if (const std::string type = data["_type"].textOr(""); type.empty())
        state = make<ZAZState>(name);
    else if (const auto found = _stateClasses.find(dotted(type)); found != _stateClasses.end())
        state = found->second(name);
    else
        throw DataError("no class of states is called " + type);
    for (const Value& transition : data["transitions"].items())
        state->define(required(transition, "action"), transition["target"].textOr(""));
    if (data["inject"] == "true")
        _injector.value(Ref<State>(state), name);
    mapSignals(*state, data);
    return state;
}

void SignalJSONStateDecoder::mapSignals(ZAZState& state, const Value& data)
{
    struct Phase {
        const char* name;
        BaseSignal& signal;
        bool isGuard = false;
    };
    for (const Phase& phase : {Phase{"entered", state.entered}, Phase{"enteringGuard", state.enteringGuard, true},
             Phase{"exitingGuard", state.exitingGuard, true}, Phase{"tearDown", state.tearDown},
             Phase{"cancelled", state.cancelled}}) {
        for (const Value& entry : data[phase.name].items())
            mapCommand(phase.signal, entry, phase.isGuard);
    }
    if (_missing.empty())
        return;
    std::string names;
    for (const std::string& each : _missing)
        names += (names.empty() ? "" : ",") + each;
    throw DataError(COMMAND_CLASS_NOT_REGISTERED + names);
}

void SignalJSONStateDecoder::mapCommand(BaseSignal& signal, const Value& entry, bool isGuardPhase)
{
    const bool hasFallback = !entry["fallback"].textOr("").empty();
    if (isGuardPhase && hasFallback)
        throw DataError(ILLEGAL_FALLBACK_COMMAND_DECLARATION);
    const Value& guardNames = requiredList(entry, "guardClasses");

    const ClassBag* command = wanted(entry["classPath"], false);
    // A fallback runs when a guard refuses, so without guards it is never used.
    const ClassBag* fallback = hasFallback && guardNames.size() > 0 ? wanted(entry["fallback"], false) : nullptr;
    std::vector<GuardClass> guards;
    for (const Value& name : guardNames.items()) {
        if (const ClassBag* guard = wanted(name, true))
            guards.push_back(*guard->guard);
    }
    if (!command || guards.size() < guardNames.size())
        return;
    if (_commands.isMapped(signal, *command->command))
        throw DataError(COMMAND_CLASS_CAN_BE_MAPPED_ONCE_ONLY_TO_SAME_SIGNAL);
    _commands.map(signal, *command->command, guards, fallback ? fallback->command : std::nullopt);
}

Ref<ZAZStateMachine> SignalJSONStateDecoder::build()
{
    auto machine = make<ZAZStateMachine>();
    for (const Ref<ZAZState>& state : getStateList())
        machine->add(state);
    machine->start(required(_data, "initial"));
    return machine;
}

}
