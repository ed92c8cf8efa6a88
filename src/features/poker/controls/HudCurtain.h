#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <map>
#include <set>

namespace mediator {

// Hides items of the HUD above the table. An item hidden by several panels returns when the last of them shows it again.
class HudCurtain : public Scoped {
public:
    using Items = std::initializer_list<std::string_view>;
    void hide(const Object& who, Items);
    void show(const Object& who, Items = {}); // no items: all that this panel has hidden

private:
    std::map<std::string, std::set<const Object*>> _hidden; // item -> panels that hide it
    Inject<BaseSignal> _hide{"HideHudContentSignal"}, _show{"ShowHudContentSignal"};
};

}
