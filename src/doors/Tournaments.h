#pragma once
#include "display/Forward.h"
#include <functional>
#include <optional>
#include <string>

namespace model {

// A game that holds tournaments, registered under its type: "SLOTS" or "BLACKJACK". Its BaseGameModel keeps the state of the one
// that the player is in.
class ITournamentGame {
public:
    // What the player has paid with: "PREMIUM" for the entry of that number, "TOKEN", or anything else for chips.
    struct Entry {
        std::string tournamentClass;
        int32_t entryId = 0;
    };
    virtual ~ITournamentGame() = default;
    virtual std::optional<Entry> ownEntry() const = 0; // none: he has no seat
    virtual void dealTournamentChips(double chips) = 0; // as many to every seat, the dealer's included
};

}

namespace view {

// The way into a tournament of a kind of games: "SLOTS", "MAPSLOTS" or "BLACKJACK".
using MakeTournamentBuyInView = std::function<Ref<display::DisplayObject>(const std::string& game)>; // "TournamentBuyInDialogView"

}
