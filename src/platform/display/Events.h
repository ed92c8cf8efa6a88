#pragma once
#include "base/Parameters.h"
#include "base/Value.h"
#include "time/Turns.h"
#include "wiring/Scoped.h"

namespace display {

class DisplayObject;

// The type of an event: a text in data, stored as a number that is quick to compare.
class EventType {
public:
    enum Known : uint32_t {
        // display tree, stage and input
        Added,
        AddedToStage,
        Removed,
        RemovedFromStage,
        EnterFrame,
        Touch,
        Wheel,
        KeyDown,
        KeyUp,
        Resize,
        ContextCreated,
        // controls and media
        Complete,
        Change,
        Triggered,
        LongPress,
        Enter,
        FocusIn,
        FocusOut,
        Scroll,
        ScrollStart,
        ScrollComplete,
        BeginInteraction,
        EndInteraction,
        Open,
        Close,
        NumKnown
    };

    constexpr EventType(Known known)
        : _number(known)
    {
    }
    EventType(std::string_view name);
    EventType(const std::string& name)
        : EventType(std::string_view(name))
    {
    }
    EventType(const char* name)
        : EventType(std::string_view(name))
    {
    }

    std::string_view name() const;
    constexpr bool operator==(const EventType&) const = default;

private:
    uint32_t _number;
};

// An event, which can go on from its target to all parents.
class Event {
public:
    explicit Event(EventType type, Value data = {}, bool bubbles = false)
        : _type(type)
        , _bubbles(bubbles)
        , _data(std::move(data))
    {
    }
    virtual ~Event() = default;

    EventType type() const { return _type; }
    DisplayObject* target() const { return _target; } // null if the sender isn't a display object
    DisplayObject* currentTarget() const { return _currentTarget; } // the object whose listeners are being called
    const Value& data() const { return _data; }
    bool bubbles() const { return _bubbles; }

    void stop() { _isStopped = true; } // doesn't reach the parents
    void stopNow() { _isStopped = _isStoppedNow = true; } // doesn't reach any other listener
    bool isStopped() const { return _isStopped; }

private:
    friend class EventTarget;
    friend class Stage;
    friend class Touches;

    const EventType _type;
    const bool _bubbles;
    bool _isStopped = false, _isStoppedNow = false;
    DisplayObject* _target = nullptr;
    DisplayObject* _currentTarget = nullptr;
    const Value _data;
};

// Calls a function only with events of the class that it takes.
template <class E, class F> struct HearsOnly {
    F function;
    void operator()(Event& event)
    {
        if (auto* wanted = dynamic_cast<E*>(&event))
            function(*wanted);
    }
};
template <class E, class F> CallIdentity identityOf(const HearsOnly<E, F>& listener)
{
    return ::identityOf(listener.function);
}

// The base of objects that send events. Objects listen to them with listen(*okButton, "triggered", &ShopView::buy). Listeners
// take the event, its exact class (const TouchEvent&) or nothing. As with signals, they may be added and removed during an event;
// one that is added gets the next event, whatever object it listens to.
class EventTarget : public Scoped {
public:
    template <class F> Connection on(EventType type, Bound<F> listener)
    {
        return connect(type, hearing(std::move(listener)), false);
    }
    template <class F> Connection once(EventType type, Bound<F> listener)
    {
        return connect(type, hearing(std::move(listener)), true);
    }
    void off(EventType); // all listeners of one type
    void off(EventType, const Scope&);
    bool hasListeners(EventType) const;

    void dispatch(EventType, Value data = {}, bool bubbles = false);
    void dispatch(Event&);

protected:
    void disposing() override { _listeners.clear(); }
    virtual void listened(EventType) { } // a listener was added

private:
    friend class Stage;
    friend class Touches;
    template <class E, class F> static HearsOnly<std::remove_reference_t<E>, F> only(Parameters<E>, F function)
    {
        static_assert(std::derived_from<std::remove_cvref_t<E>, Event>, "a listener takes the event or nothing");
        return {std::move(function)};
    }
    template <class F> static Callback<Event&> hearing(Bound<F> listener)
    {
        if constexpr (CallableWith<F, Event&>)
            return listener;
        else {
            auto narrowed = only(ParametersOf<F>(), std::move(listener.function));
            return Bound<decltype(narrowed)>{std::move(narrowed), std::move(listener.era)};
        }
    }
    Connection connect(EventType, Callback<Event&>, bool isOnce);
    void hear(Event&, uint64_t moment); // skips listeners that were added after `moment`
    static uint64_t moment();
    virtual DisplayObject* displayed() { return nullptr; }

    Turns _listeners;
};

}
