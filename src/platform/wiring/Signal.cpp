#include "wiring/Signal.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "base/TypeName.h"
#include "time/FrameClock.h"
#include <set>

BaseSignal::BaseSignal(std::string name)
{
    if (!name.empty())
        setName(std::move(name));
}

const std::string& BaseSignal::name() const
{
    if (!_name) {
        std::string name = dataName(typeid(*this));
        _name = printedName(name.substr(0, name.find('<')));
    }
    return *_name;
}

// Logs each signal without listeners once: its sender may be waiting for a reaction.
static void tellOfSilence(const std::string& name)
{
    static std::set<std::string> told; // signals are only used on the game's thread
    if (told.insert(name).second)
        log(Level::DEBUG, "Nobody listens to " + name);
}

void BaseSignal::deliver(const Arguments& values)
{
    if (_listeners.isEmpty() && _name)
        tellOfSilence(*_name);
    _listeners.each<Listener>([&](Listener& listener) {
        if (listener.era->isOver())
            return;
        if (listener.isOnce)
            listener.end();
        listener.hear(values);
    });
}

Connection BaseSignal::connect(Listener& listener, bool isOnce)
{
    Shared<Waiting> held(&listener);
    listener.isOnce = isOnce;
    Listener* known
        = _listeners.find<Listener>([&](Listener& other) { return other.identity == listener.identity && !other.era->isOver(); });
    if (!known) {
        listener.join(listener.era);
        if (!listener.isOver())
            _listeners.add(listener);
        return Connection(std::move(held));
    }
    if (known->isOnce != isOnce)
        throw SignalError("the same function is to listen to " + name() + " both once and always");
    return Connection(Shared<Waiting>(known));
}

void BaseSignal::remove(const Scope& scope)
{
    Shared<Era> era = scope.bind(nullptr).era;
    _listeners.each<Listener>([&](Listener& listener) {
        if (listener.era == era)
            listener.end();
    });
}

void BaseSignal::atNextAdvance(Callback<> send)
{
    KernelParts::current().clock.after(0, std::move(send));
}
