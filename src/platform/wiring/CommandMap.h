#pragma once
#include "wiring/Command.h"
#include "wiring/Injector.h"
#include "wiring/Signal.h"
#include <optional>

// A class of commands, for mappings that are known only when the game runs.
struct CommandClass {
    const TypeKey* type;
    Ref<Command> (*make)(Injector&);
    void (*execute)(Command&, const Arguments&);
    bool operator==(const CommandClass& other) const { return type == other.type; }
};
// A class that says with `bool approve(...)` whether a command may run now. It takes the signal's values as a command does.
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

// Runs commands for signals. Each dispatch makes a fresh one, at the place where its mapping stands among the listeners. The
// same command of the same signal counts once.
class CommandMap {
public:
    explicit CommandMap(Injector&);
    ~CommandMap();

    // The injector's signal of that class and name, registered if need be. It takes the name.
    template <class S, class C> S& map(std::string_view name = {}) { return mapTo<S>(name, commandClass<C>(), false); }
    // The mapping goes before its command runs for the first time.
    template <class S, class C> S& mapOnce(std::string_view name = {}) { return mapTo<S>(name, commandClass<C>(), true); }
    // With guards all must approve, otherwise the fallback runs.
    void map(BaseSignal&, CommandClass, std::vector<GuardClass> = {}, std::optional<CommandClass> fallback = {});
    bool isMapped(const BaseSignal&, CommandClass) const;

private:
    struct Mapping {
        const BaseSignal* signal; // may be gone: ask the connection first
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
