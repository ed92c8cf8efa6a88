#include "wiring/CommandMap.h"

CommandMap::CommandMap(Injector& injector)
    : _injector(injector)
{
}

CommandMap::~CommandMap()
{
    while (!_staying.empty())
        Ref<Command>(_staying.back().command)->dispose();
}

void CommandMap::map(
    BaseSignal& signal, CommandClass command, std::vector<GuardClass> guards, std::optional<CommandClass> fallback)
{
    connect(signal, command, false, [this, command, guards = std::move(guards), fallback](const Arguments& values) {
        bool isApproved = std::all_of(
            guards.begin(), guards.end(), [&](const GuardClass& guard) { return guard.approves(_injector, values); });
        if (isApproved)
            run(command, values);
        else if (fallback)
            run(*fallback, values);
    });
}

bool CommandMap::isMapped(const BaseSignal& signal, CommandClass command) const
{
    return std::any_of(_mappings.begin(), _mappings.end(), [&](const Mapping& mapping) {
        return mapping.signal == &signal && mapping.command == command.type && mapping.connection.isConnected();
    });
}

void CommandMap::connect(BaseSignal& signal, CommandClass command, bool isOnce, std::function<void(const Arguments&)> function)
{
    if (isMapped(signal, command))
        return;
    std::erase_if(_mappings, [](const Mapping& mapping) { return !mapping.connection.isConnected(); });
    auto bound = _scope.bind([function = std::move(function)](const Arguments& values) { function(values); });
    _mappings.push_back({&signal, command.type, isOnce ? signal.addOnce(std::move(bound)) : signal.add(std::move(bound))});
}

void CommandMap::run(const CommandClass& type, const Arguments& values)
{
    Ref<Command> command = type.make(_injector);
    try {
        type.execute(*command, values);
    } catch (...) {
        command->dispose();
        throw;
    }
    if (!command->_stays)
        return command->dispose();
    if (command->isDisposed())
        return;
    Staying staying{command, command->bind([] {})};
    staying.end.atClose(
        [this, ended = command.get()] { std::erase_if(_staying, [&](const Staying& each) { return each.command == ended; }); });
    _staying.push_back(std::move(staying));
}
