#pragma once
#include "wiring/Command.h"
#include "wiring/Inject.h"
#include "wiring/Injector.h"
#include "wiring/Signal.h"
#include <optional>

// A command class as a value, for mappings that are made at run time.
struct CommandClass {
    const TypeKey* type;
    Ref<Command> (*make)(Injector&);
    void (*execute)(Command&, const Arguments&);
    bool operator==(const CommandClass& other) const { return type == other.type; }
};
// A class whose function `bool approve(...)` decides if a command may run. It takes the signal's values as a command does.
struct GuardClass {
    bool (*approves)(Injector&, const Arguments&);
};
template <class C> CommandClass commandClass()
{
    return {&typeKey<C>, [](Injector& injector) -> Ref<Command> { return injector.make<C>(); },
        [](Command& command, const Arguments& values) { values.call(static_cast<C&>(command), &C::execute); }};
}
template <class G> GuardClass guardClass()
{
    return {[](Injector& injector, const Arguments& values) -> bool { return values.call(*injector.make<G>(), &G::approve); }};
}

// A command that only passes the signal's values to a function of an injected object; missing values are 0, "" or null:
//     k.commands.map<BaseSignal, CallCommand<&IFriendService::getOnlineFriends>>("GetOnlineFriendsSignal");
template <auto function> class CallCommand : public Command {
    template <class T, class R, class... A> static T* ownerOf(R (T::*)(A...));

public:
    void execute(const Arguments& values) { values.call(*_owner, function); }

private:
    Inject<std::remove_pointer_t<decltype(ownerOf(function))>> _owner;
};

// Runs commands for signals. Each dispatch creates a new command, in order with the signal's other listeners. Mapping the same
// command to the same signal again has no effect.
class CommandMap {
public:
    explicit CommandMap(Injector&);
    ~CommandMap();

    // Maps a command to the injector's signal of class S with this name, registers the signal if necessary, and returns it.
    template <class S, class C> S& map(std::string_view name = {}) { return mapTo<S>(name, commandClass<C>(), false); }
    // The mapping is removed before its command runs for the first time.
    template <class S, class C> S& mapOnce(std::string_view name = {}) { return mapTo<S>(name, commandClass<C>(), true); }
    // With guards, the command runs if all of them approve, otherwise the fallback.
    void map(BaseSignal&, CommandClass, std::vector<GuardClass> = {}, std::optional<CommandClass> fallback = {});
    bool isMapped(const BaseSignal&, CommandClass) const;

private:
    struct Mapping {
        const BaseSignal* signal; // may be deleted: check the connection first
        const TypeKey* command;
        Connection connection;
    };
    struct Staying {
        Ref<Command> command;
        Callback<> end;
    };

    template <class S> S& mapTo(std::string_view name, CommandClass command, bool isOnce)
    {
        if (!_injector.has<S>(name))
            _injector.singleton<S>(name);
        S& signal = _injector.get<S>(name);
        signal.setName(std::string(name));
        connect(signal, command, isOnce, [this, command](const Arguments& values) { run(command, values); });
        return signal;
    }
    void connect(BaseSignal&, CommandClass, bool isOnce, std::function<void(const Arguments&)>);
    void run(const CommandClass&, const Arguments&);

    Injector& _injector;
    std::vector<Mapping> _mappings;
    std::vector<Staying> _staying;
    Scope _scope;
};
