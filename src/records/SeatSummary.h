#pragma once
#include "records/PlayerIdentity.h"

namespace dataModel {

// The result of a round or spin for one seat.
struct SeatSummary : Record {
    int32_t seatNumber = 0;
    double earnedXp = 0, xp = 0;
    Ref<const TablePlayer> player;
    double chips = 0;
    int32_t place = 0; // place in the tournament
    double l50Amount = 0;
    static void describe(Describe<SeatSummary>&);
};

}
