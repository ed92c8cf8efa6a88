#pragma once
#include "display/Forward.h"
#include <functional>
#include <string>

namespace view {

// The way into a tournament of a kind of games: "SLOTS", "MAPSLOTS" or "BLACKJACK".
using MakeTournamentBuyInView = std::function<Ref<display::DisplayObject>(const std::string& game)>; // "TournamentBuyInDialogView"

}
