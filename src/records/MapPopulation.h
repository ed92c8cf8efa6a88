#pragma once
#include "base/Dictionary.h"
#include "records/PlayerIdentity.h"

namespace dataModel {

// The players shown on a map, by machine and point.
struct MapPopulation : Record {
    using Points = Dictionary<int32_t, std::vector<Ref<const PlayerIdentity>>>;
    using Players = Dictionary<int32_t, Points>;

    int32_t mapSpecId = 0, mapTicketSpecId = 1;
    int32_t playersPerPoint = 3, pointsPerSpec = 3;
    double percentageOccupied = 0.5;
    const Players& players() const { return _players; }
    void setPlayers(const Players&); // machines that aren't in `players` keep their old ones
    static void describe(Describe<MapPopulation>&);

private:
    Players _players;
};

}
