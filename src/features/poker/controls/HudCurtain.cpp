#include "poker/controls/HudCurtain.h"
#include <algorithm>

namespace mediator {

void HudCurtain::hide(const Object& who, Items items)
{
    for (const std::string_view item : items) {
        if (auto& askers = _hidden[std::string(item)]; askers.insert(&who).second && askers.size() == 1)
            _hide->dispatch(std::string(item));
    }
}

void HudCurtain::show(const Object& who, Items items)
{
    for (auto& [item, askers] : _hidden) {
        const bool isMeant = items.size() == 0 || std::ranges::find(items, std::string_view(item)) != items.end();
        if (isMeant && askers.erase(&who) && askers.empty())
            _show->dispatch(item);
    }
}

}
