#include "records/MapPopulation.h"
#include "reflect/Describe.h"

namespace dataModel {

void MapPopulation::setPlayers(const Players& players)
{
    for (const auto& [machine, points] : players)
        _players[machine] = points;
}

void MapPopulation::describe(Describe<MapPopulation>& c)
{
    using T = MapPopulation;
    c.fields<&T::mapSpecId, &T::mapTicketSpecId, &T::playersPerPoint, &T::pointsPerSpec, &T::percentageOccupied>();
    c.property<&T::players, &T::setPlayers>();
}

}
