#pragma once
#include "base/Value.h"
#include <functional>
#include <string>
#include <string_view>

class Class;
class Field;
class Random;

// Optional conversions of values before they are stored in members.
struct Hooks {
    std::function<Value(const Value&)> value; // for plain values that go to a bool or a Value
    std::function<std::string(std::string_view)> text; // for texts that go to a string, an enum or a Value
    std::function<double(std::string_view)> number; // reads a text that isn't a plain number; NaN if it can't
};

// The source and the target of a value.
struct Place {
    const Field* field = nullptr; // the member that takes the value or contains its list; null for an argument
    const Value& holder = nothing; // the map that contains the field's key
    static const Value nothing;
};

// Sets members and creates objects from data, during one call. Subclasses handle data that name classes or have other keys than
// the fields.
class Typing {
public:
    static const Hooks noHooks;
    // If data give a list of texts for a text member, `chance` picks one of them; without it the first one is taken.
    explicit Typing(const Hooks& hooks = noHooks, Random* chance = nullptr)
        : hooks(hooks)
        , chance(chance)
    {
    }
    virtual ~Typing() = default;
    Typing(const Typing&) = delete;
    Typing& operator=(const Typing&) = delete;

    // Creates the object that a map describes, for a member of the class `declared`. Null if the member doesn't accept the map.
    virtual Ref<Object> object(const Value& map, const Class& declared, const Place&);
    // Sets the fields named in the map and ignores all other keys.
    virtual void fill(Object&, const Value& map);
    // The new content of a Value member. A map is merged into an existing map, key by key.
    virtual Value anything(const Value& now, const Value& given, const Place&);

    // Throws DataError after a million created objects and elements: with references a small answer can describe billions.
    void count()
    {
        if (++_made > mostMade)
            refuse();
    }
    bool isExhausted() const { return _made > mostMade; }

    const Hooks& hooks;
    Random* const chance;

protected:
    Value hooked(const Value&); // applies the hooks to the value and everything in it

private:
    [[noreturn]] static void refuse();

    static constexpr int mostMade = 1'000'000;
    int _made = 0;
};
