#pragma once
#include "wiring/Signal.h"
#include <algorithm>

namespace signals {

// The names of one or several properties that a model has changed.
struct PropertyChangedSignal : Signal<const Value&> {
    static bool contains(std::string_view property, const Value& changed)
    {
        return changed == property || std::ranges::any_of(changed.items(), [&](const Value& each) { return each == property; });
    }
};

}
