#pragma once
#include "wiring/Signal.h"
#include <cstdint>
#include <string>

namespace signals::command {

// A seat in the tournament of a slot machine.
struct TournamentSeat {
    int32_t specId = 0, nextSpecId = 0; // the machine, and that of the next tournament
    int32_t entryId = -1; // only for premium entries
    std::string friendId = {}; // the player whose tournament it is; empty: the next one
};
struct SitAtTournamentSlotsCommandSignal : Signal<const TournamentSeat&> { }; // for chips
struct SitAtPremiumTournamentSlotsCommandSignal : Signal<const TournamentSeat&> { };
struct SitAtTokenTournamentSlotsCommandSignal : Signal<const TournamentSeat&> { };

}
