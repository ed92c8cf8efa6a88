#pragma once
#include "reflect/Wish.h"
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Value;

// Numbers, flags, texts, lists, functions and values are copied into the injected member; everything else is shared.
template <class T> inline constexpr bool isCopiedIn = std::is_arithmetic_v<T> || std::is_enum_v<T>;
template <> inline constexpr bool isCopiedIn<std::string> = true;
template <> inline constexpr bool isCopiedIn<Value> = true;
template <class E> inline constexpr bool isCopiedIn<std::vector<E>> = true;
template <class F> inline constexpr bool isCopiedIn<std::function<F>> = true;

namespace detail {
[[noreturn]] void usedTooEarly(const void* member, const TypeKey&);
}

// The content of a shared member that can't be used yet: it wasn't injected, or its object is still being constructed.
inline constexpr uintptr_t notReady = 1;

// A member that the injector sets before postConstruct() runs: Inject<PlayerModel> player; or, by name, Inject<BaseSignal>
// reload{"ReloadClientSignal"}; The class may be only declared. The name must be a string literal.
template <class T, bool isOptional = false> class Inject {
public:
    explicit Inject(const char* name = "") { Wish::report(this, kind, name); }
    Inject(const Inject&) = delete;
    Inject& operator=(const Inject&) = delete;

    T* get() const
    {
        if (_partner == notReady) [[unlikely]]
            detail::usedTooEarly(this, typeKey<T>);
        return reinterpret_cast<T*>(_partner);
    }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const requires isOptional { return get(); }

private:
    static constexpr Wish::Kind kind{typeKey<T>, isOptional, nullptr};
    uintptr_t _partner = notReady;
};

template <class T, bool isOptional>
requires isCopiedIn<T>
class Inject<T, isOptional> {
public:
    explicit Inject(const char* name = "") { Wish::report(this, kind, name); }
    Inject(const Inject&) = delete;
    Inject& operator=(const Inject&) = delete;

    const T& operator*() const { return _value; }
    const T* operator->() const { return &_value; }

private:
    static void copy(void* member, const void* value) { static_cast<Inject*>(member)->_value = *static_cast<const T*>(value); }
    static constexpr Wish::Kind kind{typeKey<T>, isOptional, &copy};
    T _value{};
};

// Null if nothing is registered.
template <class T> using InjectOptional = Inject<T, true>;
