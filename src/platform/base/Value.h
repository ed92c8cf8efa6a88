#pragma once
#include "base/Date.h"
#include "base/Object.h"
#include "base/Shared.h"
#include <array>
#include <concepts>
#include <cstring>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

class Bytes;

template <class T>
concept ValueNumber = std::is_arithmetic_v<T> && !std::same_as<T, bool> && !std::same_as<T, char>;

// Any value that data can hold: answers of the server, layout entries, context values, results of expressions. Copies share their
// content; writing to a value copies the shared part first, so that other copies never change. Maps keep the order of their keys.
class Value {
public:
    enum class Kind : uint8_t { Undefined, Null, Flag, Number, Text, Date, Bytes, List, Map, Object };
    class Key;
    struct Entry;

    Value() = default;
    Value(std::nullptr_t)
        : _raw{.kind = Kind::Null}
    {
    }
    template <std::same_as<bool> T>
    Value(T flag)
        : _raw{.content = {char(flag)}, .kind = Kind::Flag}
    {
    }
    template <ValueNumber T>
    Value(T number)
        : Value(Kind::Number, double(number))
    {
    }
    Value(std::string_view);
    Value(const std::string& text)
        : Value(std::string_view(text))
    {
    }
    Value(const char* text) // nullptr becomes Null
        : Value(text ? Value(std::string_view(text)) : Value(nullptr))
    {
    }
    Value(Date date)
        : Value(Kind::Date, date.milliseconds)
    {
    }
    Value(const Bytes&);
    template <class T>
    Value(const Ref<T>& object) // an empty Ref becomes Null
        : Value(reinterpret_cast<const Object*>(object.get()), std::is_const_v<T>)
    {
    }

    static Value list(std::initializer_list<Value> = {});
    static Value map(std::initializer_list<std::pair<std::string_view, Value>> = {});

    Kind kind() const { return _raw.kind; }
    bool isNone() const { return kind() <= Kind::Null; } // undefined or null
    bool isPlain() const { return kind() >= Kind::Flag && kind() <= Kind::Text; } // flag, number or text

    // Absent keys and places read as undefined.
    const Value& operator[](std::string_view key) const;
    const Value& operator[](size_t place) const;
    bool has(std::string_view key) const;
    size_t size() const; // of a list or map
    std::span<const Value> items() const; // of a list, in order
    std::span<const Entry> entries() const; // of a map, in order: for (const auto& [key, value] : map.entries())

    // The content without conversion. A value of another kind gives an empty text, an unset date, no bytes, no object.
    std::string_view text() const; // valid as long as this value lives
    Date date() const { return kind() == Kind::Date ? Date{read<double>()} : Date{}; }
    Bytes bytes() const;
    template <class T> Ref<T> as() const; // null if the object isn't a T; one stored as Ref<const ...> is only given as const

    // Conversions, with a result for every kind.
    bool truth() const;
    double toNumber() const;
    int32_t toInt32() const;
    uint32_t toUint32() const;
    std::string toText() const;
    // No conversion: another kind gives the fallback.
    bool flagOr(bool fallback) const { return kind() == Kind::Flag ? _raw.content[0] != 0 : fallback; }
    double numberOr(double fallback) const { return kind() == Kind::Number ? read<double>() : fallback; }
    std::string textOr(std::string_view fallback) const { return std::string(kind() == Kind::Text ? text() : fallback); }

    // Undefined and null become a map or list when first written to; any other kind throws std::logic_error.
    void set(std::string_view key, Value);
    void remove(std::string_view key);
    void add(Value);
    void setAt(size_t place, Value); // the list grows if necessary

    // Compares kind and content; NaN equals itself, the order of keys doesn't count. Objects are equal if they are the same.
    bool operator==(const Value&) const;
    // "==" of expressions: 5 equals "5", 0 equals false, null equals undefined. Two lists, maps or byte blocks are equal only
    // if one is a copy of the other; with a flag, number or text their text is compared: [5] equals 5.
    bool looselyEquals(const Value&) const;

    Value(const Value& other)
        : _raw(other._raw)
    {
        if (_raw.size == Holding)
            retain();
    }
    Value(Value&& other) noexcept
        : _raw(std::exchange(other._raw, {}))
    {
    }
    Value& operator=(Value other) noexcept
    {
        std::swap(_raw, other._raw);
        return *this;
    }
    ~Value()
    {
        if (_raw.size == Holding)
            release();
    }

private:
    friend class TreeBuilder;
    static constexpr uint8_t Holding = 0xFF;

    // Short texts are stored in here. Longer content is a pointer to a counted block, marked by size == Holding.
    struct Raw {
        alignas(8) std::array<char, 14> content{};
        uint8_t size = 0;
        Kind kind = Kind::Undefined;
    };

    Value(Kind kind, double number)
        : _raw{.kind = kind}
    {
        std::memcpy(_raw.content.data(), &number, sizeof number);
    }
    Value(Kind, Counted* block); // takes over a reference
    Value(const Object*, bool isReadOnly);

    template <class T> T read() const
    {
        T content;
        std::memcpy(&content, _raw.content.data(), sizeof content);
        return content;
    }
    template <class R> const R* row() const;
    template <class R> R& writable(Kind, size_t more);
    void appendTo(std::string&) const;
    const Object* object(bool alsoReadOnly) const;
    bool isSameBlock(const Value& other) const { return read<const void*>() == other.read<const void*>(); }
    void retain() const;
    void release();

    Raw _raw;
};

// The key of an entry, a text.
class Value::Key {
public:
    operator std::string_view() const { return _text.text(); }
    bool operator==(std::string_view other) const { return _text.text() == other; }

private:
    friend class Value;
    friend class TreeBuilder;
    explicit Key(Value text)
        : _text(std::move(text))
    {
    }
    Value _text;
};

struct Value::Entry {
    Key key;
    Value value;
};

template <class T> Ref<T> Value::as() const
{
    static_assert(std::is_base_of_v<Object, T>, "values hold objects only");
    return const_cast<T*>(dynamic_cast<const T*>(object(std::is_const_v<T>)));
}
