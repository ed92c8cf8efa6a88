#pragma once
#include "wiring/Signal.h"

// Ways to a blackjack table.
namespace signals::command {

struct SitAtThemeCommandSignal : Signal<const std::string&> { }; // by its name; an empty one is the tutorial
struct SitAtTournamentTableCommandSignal : Signal<bool> { }; // back to the table that the player was at
struct SitWithFriendCommandSignal : Signal<const std::string&, int> { }; // friend, spec

}
