#pragma once
#include "records/PlayerIdentity.h"
#include "records/Response.h"

namespace dataModel {

// A place among the best of a tournament.
struct PlayerRanking : Record {
    Ref<const PlayerSummary> playerSummary;
    int32_t scoreOrRank = 0;
    int32_t ranking = 0; // from 0; set by the view that shows it, as is the theme
    std::string theme;
    static void describe(Describe<PlayerRanking>&);
};

struct LeaderboardsResponse : Response {
    int32_t relativeRank = 0; // the player's own
    std::vector<Ref<PlayerRanking>> topHundred, relative; // the best; those around him
    static void describe(Describe<LeaderboardsResponse>&);
};

}
