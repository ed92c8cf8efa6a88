#pragma once
#include "base/Scope.h"
#include "wiring/Arguments.h"
#include "wiring/Connection.h"
#include "wiring/Listeners.h"
#include <tuple>

namespace detail {

// Stores a value until it is sent: objects as Ref, texts as copies.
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
// Converts a stored value back to P.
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

// An event that functions can listen to. A plain signal carries any values, Signal<...> has fixed types. dispatch() calls the
// listeners in the order in which they were added; an exception leaves it at once. During a dispatch listeners may be removed
// (counts at once) and added (counts from the next dispatch), and the signal itself may be deleted.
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
    // Dispatches at the next advance of the main clock, to the listeners of that moment. Values are copied, objects kept alive.
    template <class... V> void dispatchAsync(V&&... values)
    {
        callNext([this, kept = std::make_tuple(detail::hold(std::forward<V>(values))...)]() mutable {
            std::apply([this](auto&... values) { dispatch(values...); }, kept);
        });
    }

    // These take the result of bind(); objects call listen(signal, ...) instead. Adding the same member function of the same
    // object again has no effect, but mixing add() and addOnce() for it throws SignalError.
    template <class F> Connection add(Bound<F> function) { return connect(*new PlainListener<F>(std::move(function)), false); }
    template <class F> Connection addOnce(Bound<F> function) { return connect(*new PlainListener<F>(std::move(function)), true); }
    void remove(const Scope&); // removes all listeners that were bound with this scope
    void removeAll() { _listeners.clear(); }
    bool hasListeners() const { return !_listeners.isEmpty(); }

    // The class name if none was set: "signals.command::BetCommandSignal". A mapped signal has its mapping's
    // name, which may be "".
    const std::string& name() const;
    void setName(std::string name) { _name = std::move(name); }

protected:
    virtual void deliver(const Arguments&);
    Connection connect(Listener&, bool isOnce); // takes ownership of the listener
    template <class F> void callNext(F function) { atNextAdvance(_scope.bind(std::move(function))); }

private:
    static void atNextAdvance(Callback<>);

    Turns _listeners;
    Scope _scope; // ends pending dispatchAsync() calls together with the signal
    mutable std::optional<std::string> _name;
};

// A signal with fixed types: the compiler checks its listeners. V may be a reference.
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
