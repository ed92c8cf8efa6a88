#pragma once
#include "records/PlayerIdentity.h"
#include "records/Response.h"

namespace dataModel {

// One row of a tournament's leaderboard.
struct PlayerRanking : Record {
    Ref<const PlayerSummary> playerSummary;
    int32_t scoreOrRank = 0;
    int32_t ranking = 0; // counts from 0; ranking and theme are set by the view, not by the server
    std::string theme;
    static void describe(Describe<PlayerRanking>&);
};

struct LeaderboardsResponse : Response {
    int32_t relativeRank = 0; // the player's own
    std::vector<Ref<PlayerRanking>> topHundred, relative; // the best hundred, and the places around the player
    static void describe(Describe<LeaderboardsResponse>&);
};

}
