#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include <functional>
#include <optional>
#include <string>

namespace enums {

// How a player has entered a tournament.
struct TournamentClass {
    static constexpr const char *FREE = "FREE", *PREMIUM = "PREMIUM", *BOT = "BOT", *TOKEN = "TOKEN";
};

}

namespace model {

// A game with tournaments, registered under its type: "SLOTS" or "BLACKJACK". The state of the player's tournament is in the
// game's BaseGameModel.
class ITournamentGame {
public:
    struct Entry {
        std::string tournamentClass; // one of enums::TournamentClass
        int32_t entryId = 0; // of a premium tournament
    };
    virtual ~ITournamentGame() = default;
    virtual std::optional<Entry> ownEntry() const = 0; // none: the player has no seat
    virtual void dealTournamentChips(double chips) = 0; // sets the chips of every seat, including the dealer's
};

}

namespace view {

// The dialog to enter a tournament. `game` is "SLOTS", "MAPSLOTS" or "BLACKJACK".
using MakeTournamentBuyInView
    = std::function<Ref<display::DisplayObject>(const std::string& game)>; // "TournamentBuyInDialogView"

}
