/*
 * Finds classes by simple name first and then compares packages, so that classes of the same
 * simple name can live in different packages. An alias is one more entry for the same class. The
 * map's keys are views, so the names they point into must live as long as the registry.
 */
#include "reflect/Registry.h"
#include <algorithm>
#include <stdexcept>

namespace {

// "ui.controls" and "ui::controls" are the same package.
bool isSamePackage(std::string_view known, std::string_view asked)
{
    // For known "ui.controls" and asked "ui::controls", the first round matches "ui" and the dot,
    // and the rest is compared as "controls".
    for (size_t colons; (colons = asked.find("::")) != asked.npos; asked.remove_prefix(colons + 2)) {
        if (known.substr(0, colons) != asked.substr(0, colons) || known.size() <= colons || known[colons] != '.')
            return false;
        known.remove_prefix(colons + 1);
    }
    return known == asked;
}

}

void Registry::add(const Class& added)
{
    // findIn matches aliases too, so a class named like another one's alias also throws.
    if (const Class* known = findIn(added.package(), added.simpleName())) {
        if (known != &added)
            throw std::logic_error("two classes are called " + added.name());
        return;
    }
    _classes.push_back(&added);
    _bySimpleName.emplace(added.simpleName(), &added);
    for (std::string_view alias : added.aliases())
        _bySimpleName.emplace(alias.substr(alias.rfind('.') + 1), &added);
}

const Class* Registry::find(std::string_view name) const
{
    size_t dot = name.rfind('.'), colons = name.rfind("::");
    if (dot == name.npos && colons == name.npos)
        return findIn({}, name);
    // The later separator splits the name: "a.b::C" gives package "a.b", "a::b.C" gives "a::b".
    if (colons == name.npos || (dot != name.npos && dot > colons))
        return findIn(name.substr(0, dot), name.substr(dot + 1));
    return findIn(name.substr(0, colons), name.substr(colons + 2));
}

const Class* Registry::findIn(std::string_view package, std::string_view simpleName) const
{
    auto [first, last] = _bySimpleName.equal_range(simpleName);
    for (; first != last; ++first) {
        const Class& each = *first->second;
        // Both parts must match in the same name: a class "ui.Button" with the alias "old.Knob" is
        // not found as "old.Button".
        auto isAsked = [&](std::string_view name) { // an alias may lie in another package
            const size_t dot = name.rfind('.');
            return name.substr(dot + 1) == simpleName
                && isSamePackage(dot == name.npos ? each.package() : name.substr(0, dot), package);
        };
        if (isAsked(each.name()) || std::ranges::any_of(each.aliases(), isAsked))
            return &each;
    }
    return nullptr;
}
