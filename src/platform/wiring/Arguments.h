#pragma once
#include "base/Numbers.h"
#include "base/Parameters.h"
#include "base/Value.h"
#include <concepts>
#include <optional>
#include <stdexcept>
#include <variant>

// Thrown if a listener can't take what a signal sends, or if a function is added with both add() and addOnce().
class SignalError : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

// Type information about a value that was sent as T or const T.
struct SentType {
    const std::type_info* type;
    double (*toNumber)(const void*); // null except for numbers and flags
    Value (*toValue)(const void*); // null: only a parameter of exactly this type can take the value
};
namespace detail {
template <class T> constexpr SentType describeSent();
}
template <class T> inline constexpr SentType sentType = detail::describeSent<T>();

template <class P> class Received;

// The values of a dispatch, for functions whose parameters are checked at run time: listeners of plain signals, commands, guards.
// Valid during the dispatch.
class Arguments {
public:
    Arguments() = default;
    Arguments(const SentType* const* types, void* const* addresses, size_t size, bool isChecked)
        : _types(types)
        , _addresses(addresses)
        , _size(size)
        , _isChecked(isChecked)
    {
    }

    // Calls a function, or a member function of an object, with as many of the values as it takes. Numbers are converted, objects
    // must be of the parameter's class, missing values are 0, "" or null; anything else throws SignalError. A function that takes
    // Arguments gets all values unconverted.
    template <class F> decltype(auto) call(F&& function) const { return pass(ParametersOf<std::remove_cvref_t<F>>(), function); }
    template <class T, class M> decltype(auto) call(T& object, M method) const { return pass(ParametersOf<M>(), method, object); }

    size_t size() const { return _size; }
    bool isChecked() const { return _isChecked; } // sent by a typed signal: the compiler has checked its listeners
    template <class T> T& at(size_t place) const { return *static_cast<T*>(_addresses[place]); } // T must be the exact type

private:
    template <class P> friend class Received;

    template <class T> T* find(size_t place) const // null if the value wasn't sent as a T
    {
        return place < _size && _types[place] == &sentType<T> ? &at<T>(place) : nullptr;
    }
    template <class T> T number(size_t place) const;
    template <class T> T convert(size_t place) const;
    [[noreturn]] void refuse(size_t place, const std::type_info& wanted) const;

    template <class... F> decltype(auto) pass(Parameters<const Arguments&>, F&&... function) const
    {
        return std::invoke(function..., *this);
    }
    template <class... P, class... F> decltype(auto) pass(Parameters<P...>, F&&... function) const
    {
        return [&]<size_t... I>(std::index_sequence<I...>)->decltype(auto)
        {
            return std::invoke(function..., Received<P>(*this, I).get()...);
        }
        (std::index_sequence_for<P...>());
    }

    const SentType* const* _types = nullptr;
    void* const* _addresses = nullptr;
    size_t _size = 0;
    bool _isChecked = false;
};

// The addresses of a dispatch's values, to which Arguments refer.
template <class... T> class Sent {
public:
    explicit Sent(T&... values)
        : _addresses{const_cast<void*>(static_cast<const volatile void*>(std::addressof(values)))...}
    {
    }
    Arguments arguments(bool isChecked) const { return {types, _addresses, sizeof...(T), isChecked}; }

private:
    static constexpr const SentType* types[] = {&sentType<T>..., nullptr};
    void* _addresses[sizeof...(T) + 1];
};

namespace detail {

// Pointers, Refs and Weaks are all treated as the object that they refer to.
template <std::derived_from<Object> T> Ref<T> heldBy(T* object)
{
    return object;
}
template <class T> Ref<T> heldBy(const Ref<T>& object)
{
    return object;
}
template <class T> Ref<T> heldBy(const Weak<T>& object)
{
    return object.get();
}
template <class T>
concept ObjectHolder = requires(const T& holder)
{
    heldBy(holder);
};

template <class T> constexpr SentType describeSent()
{
    SentType sent{&typeid(T), nullptr, nullptr};
    if constexpr (std::is_arithmetic_v<T>)
        sent.toNumber = [](const void* value) { return double(*static_cast<const T*>(value)); };
    if constexpr (std::derived_from<T, Object>)
        sent.toValue = [](const void* value) { return Value(heldBy(const_cast<T*>(static_cast<const T*>(value)))); };
    else if constexpr (ObjectHolder<T>)
        sent.toValue = [](const void* value) { return Value(heldBy(*static_cast<const T*>(value))); };
    else if constexpr (std::constructible_from<Value, const T&>)
        sent.toValue = [](const void* value) { return Value(*static_cast<const T*>(value)); };
    return sent;
}

}

template <class T> T Arguments::number(size_t place) const
{
    if (const T* same = find<T>(place))
        return *same;
    if (const T* same = find<const T>(place))
        return *same;
    if constexpr (!std::is_same_v<T, int>) { // fast path for the most frequent type
        if (const int* whole = find<int>(place))
            return numberAs<T>(*whole);
    }
    if (place < _size && _types[place]->toNumber)
        return numberAs<T>(_types[place]->toNumber(_addresses[place]));
    return convert<T>(place);
}

template <class T> T Arguments::convert(size_t place) const
{
    Value value;
    if (place < _size) {
        if (!_types[place]->toValue)
            refuse(place, typeid(T));
        value = _types[place]->toValue(_addresses[place]);
    }
    if constexpr (std::is_same_v<T, Value>)
        return value;
    if constexpr (std::is_default_constructible_v<T>) {
        if (value.isNone())
            return T();
    }
    if constexpr (std::is_arithmetic_v<T>) {
        if (value.kind() == Value::Kind::Flag || value.kind() == Value::Kind::Number)
            return numberAs<T>(value.toNumber());
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (value.kind() == Value::Kind::Text)
            return std::string(value.text());
    } else if constexpr (std::is_same_v<T, Date>) {
        if (value.kind() == Value::Kind::Date)
            return value.date();
    } else if constexpr (detail::ObjectHolder<T>) {
        if (auto object = value.as<typename decltype(detail::heldBy(T()))::Element>())
            return T(object.get()); // a plain pointer stays valid: the sender holds the object
    }
    refuse(place, typeid(T));
}

// Converts a value to a parameter of type P and keeps the result during the call.
template <class P> class Received {
    using T = std::remove_cvref_t<P>;
    static constexpr bool isWritten = std::is_lvalue_reference_v<P> && !std::is_const_v<std::remove_reference_t<P>>;
    static constexpr bool isObject = std::derived_from<T, Object>;
    static constexpr bool mayBeMade = !isWritten && !isObject && std::move_constructible<T>;

public:
    Received(const Arguments& sent, size_t place)
    {
        if constexpr (isObject) {
            _value = sent.convert<std::remove_reference_t<P>*>(place);
        } else {
            _value = sent.find<T>(place);
            if constexpr (!isWritten)
                _value = _value ? _value : sent.find<const T>(place);
        }
        if constexpr (mayBeMade)
            _value = _value ? _value : &_made.emplace(sent.convert<T>(place));
        if (!_value)
            sent.refuse(place, typeid(T));
    }
    P get() const { return *_value; }

private:
    std::conditional_t<isWritten, T, const T>* _value;
    std::conditional_t<mayBeMade, std::optional<T>, std::monostate> _made;
};

template <class P>
requires std::is_arithmetic_v<P>
class Received<P> {
public:
    Received(const Arguments& sent, size_t place)
        : _value(sent.number<P>(place))
    {
    }
    P get() const { return _value; }

private:
    const P _value;
};

template <> class Received<std::string_view> : public Received<const std::string&> {
public:
    using Received<const std::string&>::Received;
};
