#pragma once
#include "reflect/Class.h"
#include <unordered_map>

class Random;

namespace util {

// Creates objects of the game's classes from data of the server and of layouts, or fills existing ones. Keys without a field are
// skipped. This class decides which class a map becomes and which field a key means; the fields themselves convert the values.
//
// The class of the object that a map creates is
//     - the one that the field's type provider returns;
//     - for a field with a family (a package): the class that the map names, searched in that package, then in defaultPackages;
//     - for other fields: the class that the map names in full, or else the declared class. If the declared class is abstract,
//       defaultPackages are searched instead.
// Maps name their class by "_type" or by the key that the field's rules give. Only the part after the last "." or "$" counts in
// searches. A class that isn't derived from the declared one counts as unknown. Fields that accept anything keep the plain data;
// use fromObject() on them later.
class Serialization {
public:
    // Strict: an unknown class, or any error in a setter or hook, is thrown as an exception. Lenient: it is logged, and the
    // object keeps the fields that are already set. Invalid elements of lists and maps are left out in both modes.
    enum Strictness { Lenient, Strict };
    // If data give several texts for one field, `chance` picks one of them; without it the first is used.
    explicit Serialization(Strictness strictness = Strict, Random* chance = nullptr)
        : strictness(strictness)
        , chance(chance)
    {
    }

    // Creates a T or a class derived from it; a T also if the map names an unknown class, unless T is abstract. Null if the
    // source isn't a map. If the source already is a T, it is returned itself.
    template <class T> Ref<T> fromObject(const Value& source) { return cast<T>(fromObject(source, classOf<T>())); }
    Ref<Object> fromObject(const Value& source, const Class& declared);
    // For data that must name their class, which is searched in `package` or in defaultPackages.
    template <class T> Ref<T> fromNamed(const Value& source, std::string_view package = {})
    {
        return cast<T>(fromNamed(source, classOf<T>(), package));
    }
    Ref<Object> fromNamed(const Value& source, const Class& base, std::string_view package = {});

    void copyFields(const Value& source, Object& target);

    Strictness strictness;
    Random* chance;
    std::vector<std::string> defaultPackages; // in order of search
    // Suffixes of keys, such as ".phone", ".touch". If a map contains a key with several of them, the earliest in this list
    // replaces the plain key.
    std::vector<std::string> variants;
    Hooks hooks;
    // Replaces the constructor for objects of exactly that class.
    void addClassFactory(const Class& made, std::function<Ref<Object>()> factory) { _factories[&made] = std::move(factory); }
    void removeClassFactory(const Class& made) { _factories.erase(&made); }
    Ref<Object> createClassFromFactory(const Class&) const; // null if the class has no factory

    // For hooks that need to know which field a value is for.
    struct Filling {
        Object& root; // the outermost object of this call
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

// Merges plain data key by key. Values in `over` replace those in `base`, lists as a whole.
Value merged(const Value& base, const Value& over);

// 0.5 for "50%"; unset if the value isn't such a text.
double getAsPercent(const Value&);

}
