#include "display/Events.h"
#include "display/Container.h"
#include "wiring/Arguments.h"
#include <deque>
#include <unordered_map>

namespace display {

namespace {

constexpr std::string_view knownNames[] = {"added", "addedToStage", "removed", "removedFromStage", "enterFrame", "touch", "wheel",
    "keyDown", "keyUp", "resize", "contextCreated", "complete", "change", "triggered", "longPress", "enter", "focusIn",
    "focusOut", "scroll", "scrollStart", "scrollComplete", "beginInteraction", "endInteraction", "open", "close"};
static_assert(std::size(knownNames) == EventType::NumKnown);

struct TypeNames {
    TypeNames()
    {
        for (std::string_view name : knownNames)
            numbers.emplace(name, uint32_t(numbers.size()));
    }
    std::unordered_map<std::string_view, uint32_t> numbers;
    std::deque<std::string> added; // a deque, because its elements never move: `numbers` refers to them
};

TypeNames& typeNames()
{
    static TypeNames names;
    return names;
}

class EventListener final : public Turn {
public:
    EventListener(EventType type, Callback<Event&> function, bool isOnce)
        : Turn(Waiting::Listener)
        , type(type)
        , isOnce(isOnce)
        , identity(function.identity())
        , era(function.era())
        , function(std::move(function))
    {
    }

    const EventType type;
    const bool isOnce;
    const CallIdentity identity;
    const Shared<Era> era;
    uint64_t number = 0; // its number among all listeners ever added
    Callback<Event&> function;

private:
    void forget() override { function = {}; }
};

uint64_t listenersMade = 0;

// An object and its present parents. They are kept alive until the event is over.
class Chain {
public:
    explicit Chain(DisplayObject* object)
    {
        for (; object && _size < std::size(_objects); object = object->parent()) {
            ObjectKeeper::retain(*object);
            _objects[_size++] = object;
        }
    }
    ~Chain()
    {
        for (DisplayObject* object : *this)
            ObjectKeeper::release(*object);
    }
    Chain(const Chain&) = delete;
    DisplayObject* const* begin() const { return _objects; }
    DisplayObject* const* end() const { return _objects + _size; }

private:
    DisplayObject* _objects[deepestTree];
    size_t _size = 0;
};

}

EventType::EventType(std::string_view name)
{
    TypeNames& names = typeNames();
    auto found = names.numbers.find(name);
    if (found == names.numbers.end())
        found = names.numbers.emplace(names.added.emplace_back(name), uint32_t(names.numbers.size())).first;
    _number = found->second;
}

std::string_view EventType::name() const
{
    return _number < NumKnown ? knownNames[_number] : std::string_view(typeNames().added[_number - NumKnown]);
}

Connection EventTarget::connect(EventType type, Callback<Event&> function, bool isOnce)
{
    Shared<EventListener> listener(new EventListener(type, std::move(function), isOnce));
    auto* known = _listeners.find<EventListener>(
        [&](EventListener& other) { return other.type == type && other.identity == listener->identity && !other.era->isOver(); });
    if (known) {
        if (known->isOnce != isOnce)
            throw SignalError("the same function is to listen to \"" + std::string(type.name()) + "\" both once and always");
        return Connection(Shared<Waiting>(known));
    }
    listener->join(listener->era);
    if (!listener->isOver() && !isDisposed()) {
        listener->number = ++listenersMade;
        _listeners.add(*listener);
        listened(type);
    }
    return Connection(Shared<Waiting>(listener.get()));
}

void EventTarget::off(EventType type)
{
    _listeners.each<EventListener>([&](EventListener& listener) {
        if (listener.type == type)
            listener.end();
    });
}

void EventTarget::off(EventType type, const Scope& scope)
{
    Shared<Era> era = scope.bind(nullptr).era;
    _listeners.each<EventListener>([&](EventListener& listener) {
        if (listener.type == type && listener.era == era)
            listener.end();
    });
}

bool EventTarget::hasListeners(EventType type) const
{
    return _listeners.find<EventListener>(
        [&](EventListener& listener) { return listener.type == type && !listener.era->isOver(); });
}

void EventTarget::dispatch(EventType type, Value data, bool bubbles)
{
    Event event(type, std::move(data), bubbles);
    dispatch(event);
}

void EventTarget::dispatch(Event& event)
{
    DisplayObject* self = displayed();
    event._target = self;
    event._isStopped = event._isStoppedNow = false;
    if (!self || !event._bubbles) {
        if (!_listeners.isEmpty()) {
            Ref<EventTarget> held(this);
            hear(event, moment());
        }
        return;
    }
    DisplayObject* heard = self;
    while (heard && heard->_listeners.isEmpty())
        heard = heard->parent();
    if (!heard)
        return;
    uint64_t start = moment();
    Chain chain(self);
    for (DisplayObject* object : chain) {
        object->hear(event, start);
        if (event._isStopped)
            break;
    }
}

void EventTarget::hear(Event& event, uint64_t moment)
{
    event._currentTarget = displayed();
    _listeners.each<EventListener>([&](EventListener& listener) {
        if (listener.type != event._type || listener.number > moment || event._isStoppedNow || listener.era->isOver())
            return;
        if (listener.isOnce)
            listener.end();
        listener.function(event);
    });
}

uint64_t EventTarget::moment()
{
    return listenersMade;
}

}
