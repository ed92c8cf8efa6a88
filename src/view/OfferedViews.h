#pragma once
#include "doors/MakeView.h"
#include "wiring/Injector.h"

namespace view {

void reportMissingView(std::string_view name);

// A view of another feature, which offers it under that name: makeOffered<MakeAmountView>(injector, "PurchaseDialogView", 500), see
// Makers.h. None, and a report, when nobody does.
template <class Make = MakeView, class... A>
Ref<display::DisplayObject> makeOffered(Injector& injector, std::string_view name, A&&... arguments)
{
    if (const auto* make = injector.find<Make>(name))
        return (*make)(std::forward<A>(arguments)...);
    reportMissingView(name);
    return nullptr;
}

}
