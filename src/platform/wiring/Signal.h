#pragma once
#include "base/Scope.h"
#include "wiring/Arguments.h"
#include "wiring/Connection.h"
#include "wiring/Listeners.h"
#include <tuple>

namespace detail {

// Values that wait to be sent: objects are held, texts copied.
template <class T> auto hold(T&& value)
{
    if constexpr (std::derived_from<std::remove_cvref_t<T>, Object>)
        return heldBy(&value);
    else if constexpr (std::is_pointer_v<std::remove_cvref_t<T>> && ObjectHolder<std::remove_cvref_t<T>>)
        return heldBy(value);
    else if constexpr (std::is_convertible_v<const T&, std::string_view>)
        return std::string(std::string_view(value));
    else
        return std::decay_t<T>(std::forward<T>(value));
}
// The same value as a P again.
template <class P, class T> decltype(auto) heldAs(T& kept)
{
    if constexpr (std::is_convertible_v<T&, P>)
        return (kept);
    else if constexpr (std::is_pointer_v<std::remove_cvref_t<P>>)
        return kept.get();
    else
        return *kept;
}

}

// An event that others listen to. A plain signal carries whatever is sent, Signal<...> says what. Listeners are called in order
// of adding, within the dispatch, and what one throws leaves it. They may come and go meanwhile, and so may the signal: a
// removal counts at once, an addition from the next dispatch.
class BaseSignal {
public:
    explicit BaseSignal(std::string name = {});
    virtual ~BaseSignal() = default;
    BaseSignal(const BaseSignal&) = delete;
    BaseSignal& operator=(const BaseSignal&) = delete;

    template <class... V> void dispatch(V&&... values)
    {
        deliver(Sent<std::remove_reference_t<V>...>(values...).arguments(false));
    }
    // The same at the next advance of the main clock, to those who listen then. Values are copied, objects held.
    template <class... V> void dispatchAsync(V&&... values)
    {
        callNext([this, kept = std::make_tuple(detail::hold(std::forward<V>(values))...)]() mutable {
            std::apply([this](auto&... values) { dispatch(values...); }, kept);
        });
    }

    // Take what bind() gives; classes of the game say listen(signal, ...). The same member function of the same object counts
    // once, and cannot listen both once and always.
    template <class F> Connection add(Bound<F> function) { return connect(*new PlainListener<F>(std::move(function)), false); }
    template <class F> Connection addOnce(Bound<F> function) { return connect(*new PlainListener<F>(std::move(function)), true); }
    void remove(const Scope&); // whatever listens with this scope
    void removeAll() { _listeners.clear(); }
    bool hasListeners() const { return !_listeners.isEmpty(); }

    const std::string& name() const; // unless given, that of its class: "signals.command::BetCommandSignal"
    void setName(std::string name) { _name = std::move(name); }

protected:
    virtual void deliver(const Arguments&);
    Connection connect(Listener&, bool isOnce); // takes hold of the listener
    template <class F> void callNext(F function) { atNextAdvance(_scope.bind(std::move(function))); }

private:
    static void atNextAdvance(Callback<>);

    Turns _listeners;
    Scope _scope; // of what waits to be sent
    mutable std::optional<std::string> _name;
};

// A signal whose values are known: listeners are checked when compiled. V may be a reference.
template <class... V> class Signal : public BaseSignal {
    template <class T> using Given = std::conditional_t<std::is_reference_v<T>, T, const T&>;

public:
    using BaseSignal::BaseSignal;

    void dispatch(Given<V>... values) { deliver(sent(values...).arguments(true)); }
    void dispatchAsync(Given<V>... values)
    {
        callNext([this, kept = std::make_tuple(detail::hold(values)...)]() mutable {
            std::apply([this](auto&... values) { dispatch(detail::heldAs<Given<V>>(values)...); }, kept);
        });
    }

    template <class F> Connection add(Bound<F> function) { return connect(listener(std::move(function)), false); }
    template <class F> Connection addOnce(Bound<F> function) { return connect(listener(std::move(function)), true); }

protected:
    void deliver(const Arguments& values) override
    {
        if (values.isChecked())
            BaseSignal::deliver(values);
        else if constexpr ((isPlain<V> && ...))
            values.call([this](Given<V>... values) { BaseSignal::deliver(sent(values...).arguments(true)); });
        else
            throw SignalError(name() + " was dispatched as a plain signal");
    }

private:
    template <class T, class Plain = std::remove_cvref_t<T>>
    static constexpr bool isPlain
        = std::is_arithmetic_v<Plain> || std::is_same_v<Plain, std::string> || std::is_same_v<Plain, Value>;

    static Sent<std::remove_reference_t<Given<V>>...> sent(Given<V>... values)
    {
        return Sent<std::remove_reference_t<Given<V>>...>(values...);
    }
    template <class F> static Listener& listener(Bound<F> function)
    {
        if constexpr (CallableWith<F, Given<V>...>)
            return *new TypedListener<F, Given<V>...>(std::move(function));
        else {
            static_assert(std::is_same_v<ParametersOf<F>, Parameters<const Arguments&>>,
                "the function does not take what this signal sends");
            return *new PlainListener<F>(std::move(function));
        }
    }
};
