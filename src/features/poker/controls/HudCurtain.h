#pragma once
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <map>
#include <set>

namespace mediator {

// Hides parts of the bar above the table. What several panels hide stays away until the last of them has shown it again.
class HudCurtain : public Scoped {
public:
    using Items = std::initializer_list<std::string_view>;
    void hide(const Object& who, Items);
    void show(const Object& who, Items = {}); // without any: all that it has hidden

private:
    std::map<std::string, std::set<const Object*>> _hidden; // who wants it, by item
    Inject<BaseSignal> _hide{"HideHudContentSignal"}, _show{"ShowHudContentSignal"};
};

}
