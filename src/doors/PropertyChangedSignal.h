#pragma once
#include "wiring/Signal.h"
#include <algorithm>

namespace signals {

// A model has changed. The argument is the name of the changed property, or a list of names.
struct PropertyChangedSignal : Signal<const Value&> {
    static bool contains(std::string_view property, const Value& changed)
    {
        return changed == property || std::ranges::any_of(changed.items(), [&](const Value& each) { return each == property; });
    }
};

}
