#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include <functional>
#include <optional>
#include <string>

namespace enums {

// By what a player has got into a tournament.
struct TournamentClass {
    static constexpr const char *FREE = "FREE", *PREMIUM = "PREMIUM", *BOT = "BOT", *TOKEN = "TOKEN";
};

}

namespace model {

// A game that holds tournaments, registered under its type: "SLOTS" or "BLACKJACK". Its BaseGameModel keeps the state of the one
// that the player is in.
class ITournamentGame {
public:
    struct Entry {
        std::string tournamentClass; // one of enums::TournamentClass
        int32_t entryId = 0; // of a premium one
    };
    virtual ~ITournamentGame() = default;
    virtual std::optional<Entry> ownEntry() const = 0; // none: he has no seat
    virtual void dealTournamentChips(double chips) = 0; // as many to every seat, the dealer's included
};

}

namespace view {

// The way into a tournament of a kind of games: "SLOTS", "MAPSLOTS" or "BLACKJACK".
using MakeTournamentBuyInView
    = std::function<Ref<display::DisplayObject>(const std::string& game)>; // "TournamentBuyInDialogView"

}
