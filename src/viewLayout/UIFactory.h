#pragma once
#include "core/Serialization.h"
#include "display/DisplayObject.h"
#include <functional>

namespace util {

// Which control is built for a class that layouts name. Features that have a better one than the platform's say so here.
class UIFactory {
public:
    static UIFactory& current();

    template <class Named> void builds(std::function<Ref<Named>()> function)
    {
        _functions[&classOf<Named>()] = [function = std::move(function)]() -> Ref<Object> { return function(); };
    }
    Ref<display::DisplayObject> make(const Class& named) const;
    void addClassFactories(Serialization&) const; // for controls inside the members of others

    // Whose layout is making controls right now. Buttons name their counters after it.
    std::string viewName;

private:
    std::unordered_map<const Class*, std::function<Ref<Object>()>> _functions;
};

}
