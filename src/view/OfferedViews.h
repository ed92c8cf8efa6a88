#pragma once
#include "doors/MakeView.h"
#include "wiring/Injector.h"

namespace view {

void reportMissingView(std::string_view name);

// Creates a view that another feature has registered under this name: makeOffered(injector, "LobbyView"). Views that need
// arguments have their own types of makers in src/doors. Null, with an error report, if the name is unknown.
template <class Make = MakeView, class... A>
Ref<display::DisplayObject> makeOffered(Injector& injector, std::string_view name, A&&... arguments)
{
    if (const auto* make = injector.find<Make>(name))
        return (*make)(std::forward<A>(arguments)...);
    reportMissingView(name);
    return nullptr;
}

}
