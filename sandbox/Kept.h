#pragma once
#include "base/Value.h"
#include <string>
#include <tuple>
#include <type_traits>
#include <vector>

namespace house {

// Base of objects with members that are stored in a file. A member is stored by initialising it with kept():
//     double zolts = kept("zolts", zolts, 50); // 50 at first
// The name must never change, because files contain it. Members of structs within the object are stored in the same way.
class Kept {
public:
    Kept(const Kept&) = delete;
    Kept& operator=(const Kept&) = delete;

    Value keep() const; // all stored members, by name
    void bringBack(const Value&); // reads them; members that the file doesn't contain keep their values

    struct Member {
        const char* name;
        void* place;
        Value (*write)(const void*);
        void (*read)(const Value&, void*);
    };
    static void add(Member); // registers a member with the object that is being constructed; without one it isn't stored

protected:
    Kept();
    ~Kept() { areMade(); }
    void areMade(); // call it at the end of the constructor: members created later belong to other objects

private:
    std::vector<Member> _members;
};

// Conversions between members and stored values.

inline void take(const Value& from, bool& flag)
{
    flag = from.flagOr(flag);
}
inline void take(const Value& from, int& number)
{
    number = int(from.numberOr(number));
}
inline void take(const Value& from, uint8_t& number)
{
    number = uint8_t(from.numberOr(number));
}
inline void take(const Value& from, uint32_t& number)
{
    number = uint32_t(from.numberOr(number));
}
inline void take(const Value& from, size_t& number)
{
    number = size_t(from.numberOr(double(number)));
}
inline void take(const Value& from, double& number)
{
    number = from.numberOr(number);
}
inline void take(const Value& from, std::string& text)
{
    text = from.textOr(text);
}
inline void take(const Value& from, Value& value)
{
    if (value.isNone() || from.kind() == value.kind()) // otherwise the file is damaged there
        value = from;
}

template <class T> Value written(const T& value)
{
    if constexpr (requires(T & each) { each.parts(); }) {
        Value parts = Value::list();
        std::apply([&](const auto&... part) { (parts.add(written(part)), ...); }, const_cast<T&>(value).parts());
        return parts;
    } else if constexpr (std::is_same_v<T, size_t>)
        return double(value);
    else if constexpr (std::is_constructible_v<Value, T>)
        return value;
    else {
        Value all = Value::list();
        for (const auto& each : value) {
            if constexpr (requires { each.second; })
                all.add(Value::list({written(each.first), written(each.second)}));
            else
                all.add(written(each));
        }
        return all;
    }
}

// Lists of values contain records. Anything else is damaged, and would end each request that reads the list.
template <class T> bool isWhole(const Value& from)
{
    return !std::is_same_v<T, Value> || from.kind() == Value::Kind::Map;
}

template <class T> void take(const Value& from, T& value)
{
    if constexpr (requires { value.parts(); }) {
        size_t at = 0;
        std::apply([&](auto&... part) { (take(from[at++], part), ...); }, value.parts());
    } else {
        value.clear();
        for (const Value& each : from.items()) {
            if constexpr (requires { typename T::mapped_type; }) {
                typename T::key_type key{};
                take(each[0], key);
                if (isWhole<typename T::mapped_type>(each[1]))
                    take(each[1], value[key]);
            } else if (isWhole<typename T::value_type>(each)) {
                typename T::value_type one{};
                take(each, one);
                value.insert(value.end(), std::move(one));
            }
        }
    }
}

template <class T> T kept(const char* name, T& member, std::type_identity_t<T> first = {})
{
    Kept::add({name, &member, [](const void* place) { return written(*static_cast<const T*>(place)); },
        [](const Value& from, void* place) { take(from, *static_cast<T*>(place)); }});
    return first;
}

}
