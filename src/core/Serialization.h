#pragma once
#include "reflect/Class.h"
#include <unordered_map>

class Random;

namespace util {

// Turns data of the server and of layouts into objects of the game's classes, and fills objects that are there. Keys that name
// no field are skipped. How each kind of member takes its value is the kernel's business; here stands which class a map
// becomes, and which keys mean which field.
//
// A place for objects that gets a map makes one of
//     - the class that its type provider gives;
//     - with a family: the class that the data name in that package, or else in the default packages;
//     - without one: the class that the data name in full, or else its declared class. Only where that one is abstract the
//       default packages are searched.
// Data name classes by "_type" or the key that the field gives; what stands before the last "." or "$" is the server's own
// business. A class of another base counts as unknown. Places that take anything hold plain data, for fromObject.
class Serialization {
public:
    // Strict: an unknown class, or whatever goes wrong in a setter or hook, leaves the call as an error. Lenient: it is logged,
    // and the object keeps what it has got. Elements of lists and maps are left out either way.
    enum Strictness { Lenient, Strict };
    // Chance picks one of several texts for one place; without it that is the first.
    explicit Serialization(Strictness strictness = Strict, Random* chance = nullptr)
        : strictness(strictness)
        , chance(chance)
    {
    }

    // A new object, as in a place for a T. None for what is no map, and for an unknown class; an object that is a T is shared.
    template <class T> Ref<T> fromObject(const Value& source) { return cast<T>(fromObject(source, classOf<T>())); }
    Ref<Object> fromObject(const Value& source, const Class& declared);
    // The same for data that must name their class, in the package or the default ones: any kind of T.
    template <class T> Ref<T> fromNamed(const Value& source, std::string_view package = {})
    {
        return cast<T>(fromNamed(source, classOf<T>(), package));
    }
    Ref<Object> fromNamed(const Value& source, const Class& base, std::string_view package = {});

    void copyFields(const Value& source, Object& target);

    Strictness strictness;
    Random* chance;
    std::vector<std::string> defaultPackages; // in order of search
    // ".phone", ".touch": the first of them that a map brings replaces the plain key.
    std::vector<std::string> variants;
    Hooks hooks;
    // Another way to make objects of exactly that class.
    void addClassFactory(const Class& made, std::function<Ref<Object>()> factory) { _factories[&made] = std::move(factory); }

    // For hooks that want to know where their value goes.
    struct Filling {
        Object& root; // that the call fills or has made
        Object& target;
        std::string_view key;
        const Value& value;
    };
    const Filling* current() const { return _current; }

private:
    class Copying;
    template <class T> static Ref<T> cast(const Ref<Object>& made) { return static_cast<T*>(made.get()); }

    std::unordered_map<const Class*, std::function<Ref<Object>()>> _factories;
    const Filling* _current = nullptr;
};

// Plain data over plain data, key by key; lists are replaced.
Value merged(const Value& base, const Value& over);

// 0.5 for "50%"; unset for what is no such text.
double getAsPercent(const Value&);

}
