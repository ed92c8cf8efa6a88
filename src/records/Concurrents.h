#pragma once
#include "records/PlayerIdentity.h"

namespace dataModel {

// A player and the game that he is in.
struct GameMembership : PlayerSummary {
    double gameSpecId = unset, gameId = unset; // nothing above 0: in none
    std::string gameState;
    static void describe(Describe<GameMembership>&);
};

// Whom the panel of players shows.
struct Concurrents : Record {
    using Players = std::vector<Ref<GameMembership>>;
    Players onlineFriends, offlineFriends; // of the social network
    Players onlineInGameFriends, offlineInGameFriends;
    Players concurrents; // all others
    static void describe(Describe<Concurrents>&);
};

// The tournament that runs now.
struct CurrentBJTournamentTheme : Record {
    uint32_t specId = 0;
    double buyIn = unset, startingChips = unset;
    static void describe(Describe<CurrentBJTournamentTheme>&);
};

struct CurrentSlotsTournamentTheme : CurrentBJTournamentTheme {
    uint32_t nextSpecId = 0; // the machine of the next one
    Date startTime; // by the server's clock; whoever enters now plays from then on
    Date unfinishedUntil; // the player has left this one in its middle, and may come back without paying
    static void describe(Describe<CurrentSlotsTournamentTheme>&);
};

}
