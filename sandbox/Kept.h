#pragma once
#include "base/Value.h"
#include <string>
#include <tuple>
#include <type_traits>
#include <vector>

namespace house {

// What stays of a guest, or of a pot, when the house closes. A member says so itself, and nothing else has to know of it:
//     double zolts = kept("zolts", zolts, 50); // 50 at first
// In the book it has this name for good. The members of a guest's parts do the same.
class Kept {
public:
    Kept(const Kept&) = delete;
    Kept& operator=(const Kept&) = delete;

    Value keep() const; // all of them, by name
    void bringBack(const Value&); // what is newer than the book stays as it is

    struct Member {
        const char* name;
        void* place;
        Value (*write)(const void*);
        void (*read)(const Value&, void*);
    };
    static void add(Member); // to whoever is made now; else it is part of nobody

protected:
    Kept();
    ~Kept() { areMade(); }
    void areMade(); // ends the constructor: what comes later belongs to others

private:
    std::vector<Member> _members;
};

// How the book writes each kind of value.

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
                take(each[1], value[key]);
            } else {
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
