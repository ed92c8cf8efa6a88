#include "core/ProcessManager.h"
#include "base/Error.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "time/FrameClock.h"
#include "wiring/Injector.h"

namespace processes {

BaseProcessManager::BaseProcessManager()
{
    tweens.onNameTaken = bind([](const std::string& id) {
        report(std::make_exception_ptr(Error("Tween name already exists.", Value::map({{"id", id}}))), "a process manager");
    });
}

Call BaseProcessManager::addNamed(std::string name, Call call)
{
    std::erase_if(_calls, [](const Named& each) { return !each.call.isPending(); });
    if (call.isPending())
        _calls.push_back({std::move(name), call});
    return call;
}

void BaseProcessManager::removeByName(std::string_view name)
{
    auto found = std::ranges::find_if(_calls, [&](const Named& each) { return each.name == name && each.call.isPending(); });
    if (found != _calls.end())
        found->call.cancel();
}

std::string BaseProcessManager::profile() const
{
    std::string names;
    for (const Named& each : _calls) {
        if (each.call.isPending())
            names += each.name + "\n";
    }
    return names;
}

void BaseProcessManager::purge()
{
    clock().clear();
    tweens.purge();
}

void BaseProcessManager::disposing()
{
    tweens.purge();
    Scoped::disposing();
}

MiniProcessManager::MiniProcessManager(std::string id)
    : _id(std::move(id))
{
    Scoped::clock().add(_clock);
}

void MiniProcessManager::pause()
{
    _clock.pause();
    tweens.pause();
}

void MiniProcessManager::resume()
{
    _clock.resume();
    tweens.resume();
}

void MiniProcessManager::disposing()
{
    _clock.leaveClocks();
    _clock.clear();
    BaseProcessManager::disposing();
}

ProcessManager& ProcessManager::instance()
{
    return KernelParts::current().injector.get<ProcessManager>();
}

Ref<MiniProcessManager> ProcessManager::createMiniProcessManager(const std::string& id)
{
    if (Ref<MiniProcessManager> old = getMiniProcessManager(id)) {
        log(Level::ERROR, "Duplicate mini process manager: " + id);
        old->dispose();
    }
    std::erase_if(_managers, [](const auto& manager) { return !manager; });
    auto made = make<MiniProcessManager>(id);
    _managers.push_back(made);
    return made;
}

MiniProcessManager* ProcessManager::getMiniProcessManager(std::string_view id) const
{
    auto found = std::ranges::find_if(_managers, [&](const auto& manager) { return manager && manager->id() == id; });
    return found == _managers.end() ? nullptr : found->get();
}

void ProcessManager::killMiniProcessManager(std::string_view id)
{
    if (Ref<MiniProcessManager> manager = getMiniProcessManager(id))
        manager->dispose();
}

void ProcessManager::pauseMiniProcessManagers()
{
    for (const auto& manager : _managers) {
        if (manager)
            manager->pause();
    }
}

void ProcessManager::resumeMiniProcessManagers()
{
    for (const auto& manager : _managers) {
        if (manager)
            manager->resume();
    }
}

void ProcessManager::purge()
{
    for (const auto& manager : std::exchange(_managers, {})) {
        if (manager)
            Ref(manager.get())->dispose();
    }
    BaseProcessManager::purge();
}

void ProcessManager::setServerTime(Date time)
{
    if (!time.isSet())
        return;
    _serverTime = time;
    _serverTimeOffset = epochNow() - time.milliseconds;
}

void ProcessManager::hearServerTime(Date time)
{
    constexpr double old = 5000; // milliseconds
    const bool seemsOld = _serverTime.isSet() && serverNow().milliseconds - time.milliseconds >= old;
    const Date before = std::exchange(_oldTime, seemsOld ? time : Date());
    if (!seemsOld || (before.isSet() && before != time)) // an answer may tell its time twice
        setServerTime(time);
}

Date ProcessManager::serverNow() const
{
    return {clientToServerTime(epochNow())};
}

}
