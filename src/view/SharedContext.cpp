#include "view/SharedContext.h"
#include <algorithm>

namespace view {

void SharedContext::postConstruct()
{
    _values.set("product", *_product);
    for (const char* game : {"blackjack", "slots", "poker", "bingo"})
        _values.set(game, std::ranges::find(*_availableGames, game) != _availableGames->end());
    if (std::ranges::any_of(*_availableGames, [](const std::string& game) { return game.starts_with("map:"); }))
        _values.set("slots", true);
}

void SharedContext::set(std::string_view name, const Value& value)
{
    _values.set(name, value);
    changed.dispatch(std::string(name), value);
}

}
