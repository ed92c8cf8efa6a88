#pragma once
#include "base/Value.h"
#include <functional>
#include <string>
#include <string_view>

class Class;
class Field;
class Random;

// What values pass on their way into members, when somebody set it.
struct Hooks {
    std::function<Value(const Value&)> value; // plain values for flags and for places that take anything
    std::function<std::string(std::string_view)> text; // texts for texts and for places that take anything
    std::function<double(std::string_view)> number; // a text that is no number by itself; NaN when it is none at all
};

// Where in the data a value stands.
struct Place {
    const Field* field = nullptr; // the member that takes it or holds its list; none for an argument
    const Value& holder = nothing; // the map in which the field's key stands
    static const Value nothing;
};

// One call that turns data into members and objects. Whoever knows more of the data than their plain form derives from it:
// which classes they name, and which keys mean which field.
class Typing {
public:
    static const Hooks noHooks;
    // Of several texts for one place chance picks one, anew each time; without it that is the first.
    explicit Typing(const Hooks& hooks = noHooks, Random* chance = nullptr)
        : hooks(hooks)
        , chance(chance)
    {
    }
    virtual ~Typing() = default;
    Typing(const Typing&) = delete;
    Typing& operator=(const Typing&) = delete;

    // The new object that a map becomes in a place for objects of this class. None: the place does not take it.
    virtual Ref<Object> object(const Value& map, const Class& declared, const Place&);
    // Sets the fields that the map names and skips what names none.
    virtual void fill(Object&, const Value& map);
    // What a place that takes anything holds next. Maps go into maps key by key.
    virtual Value anything(const Value& now, const Value& given, const Place&);

    // Throws DataError once a million objects and elements were made: a small answer can describe billions.
    void count()
    {
        if (++_made > mostMade)
            refuse();
    }
    bool isExhausted() const { return _made > mostMade; }

    const Hooks& hooks;
    Random* const chance;

protected:
    Value hooked(const Value&); // with all that lies in it

private:
    [[noreturn]] static void refuse();

    static constexpr int mostMade = 1'000'000;
    int _made = 0;
};
