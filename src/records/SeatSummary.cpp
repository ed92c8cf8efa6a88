#include "records/SeatSummary.h"
#include "reflect/Describe.h"

namespace dataModel {

void SeatSummary::describe(Describe<SeatSummary>& c)
{
    using T = SeatSummary;
    c.fields<&T::seatNumber, &T::earnedXp, &T::xp, &T::player, &T::chips, &T::place, &T::l50Amount>();
}

}
