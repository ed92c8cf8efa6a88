#pragma once
#include "core/Serialization.h"
#include "display/DisplayObject.h"
#include <functional>

namespace util {

// Creates the controls for the classes that layouts name. Features can register their own functions for a class.
class UIFactory {
public:
    static UIFactory& current();

    template <class Named> void builds(std::function<Ref<Named>()> function)
    {
        _functions[&classOf<Named>()] = [function = std::move(function)]() -> Ref<Object> { return function(); };
    }
    Ref<display::DisplayObject> make(const Class& named) const;
    void addClassFactories(Serialization&) const; // for controls within fields of other controls

    // The view whose controls are being created. Buttons use it in the names of their statistics.
    std::string viewName;

private:
    std::unordered_map<const Class*, std::function<Ref<Object>()>> _functions;
};

}
