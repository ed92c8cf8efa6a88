#pragma once
#include "reflect/Class.h"
#include <unordered_map>

// The classes that data can create by name.
class Registry {
public:
    template <class... T> void add() { (add(classOf<T>()), ...); }
    void add(const Class&); // adding a class again has no effect; another class with the same full name throws

    // By the full name, with "." or "::" before the last part.
    const Class* find(std::string_view name) const;
    // By simple name and package, or by full name. Null if the class isn't derived from Base.
    template <class Base> const Class* find(std::string_view name, std::string_view package = {}) const
    {
        const Class* found = package.empty() ? find(name) : findIn(package, name);
        return found && found->isA<Base>() ? found : nullptr;
    }
    const Class* findIn(std::string_view package, std::string_view simpleName) const;

    const std::vector<const Class*>& all() const { return _classes; } // in order of adding

private:
    std::vector<const Class*> _classes;
    std::unordered_multimap<std::string_view, const Class*> _bySimpleName; // aliases too
};
