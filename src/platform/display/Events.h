#pragma once
#include "base/Parameters.h"
#include "base/Value.h"
#include "time/Turns.h"
#include "wiring/Scoped.h"

namespace display {

class DisplayObject;

// What an event is about: a text in data, compared as a number.
class EventType {
public:
    enum Known : uint32_t {
        // of the tree, its stage and the player's hands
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
        // of controls and media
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

// What happened, on its way from the target through its parents.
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
    DisplayObject* target() const { return _target; } // none when it was sent by something that is not displayed
    DisplayObject* currentTarget() const { return _currentTarget; } // whose listeners hear it now
    const Value& data() const { return _data; }
    bool bubbles() const { return _bubbles; }

    void stop() { _isStopped = true; } // not to the parents
    void stopNow() { _isStopped = _isStoppedNow = true; } // to nobody any more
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

// A function that takes one kind of event hears nothing of any other.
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

// Whatever can be heard. Classes of the game say listen(*okButton, "triggered", &ShopView::buy). Listeners take the event, its
// exact kind (const TouchEvent&) or nothing, and follow the rules of signals: they may come and go meanwhile, and one that is
// added hears the next event, wherever it listens.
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
    virtual void listened(EventType) { } // somebody began to listen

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
    void hear(Event&, uint64_t moment); // whoever began to listen later waits for the next event
    static uint64_t moment();
    virtual DisplayObject* displayed() { return nullptr; }

    Turns _listeners;
};

}
