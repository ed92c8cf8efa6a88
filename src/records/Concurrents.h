#pragma once
#include "records/PlayerIdentity.h"

namespace dataModel {

// An online player and their current game.
struct GameMembership : PlayerSummary {
    double gameSpecId = unset, gameId = unset; // 0 or unset: in no game
    std::string gameState;
    static void describe(Describe<GameMembership>&);
};

// The players shown in the panel of online players.
struct Concurrents : Record {
    using Players = std::vector<Ref<GameMembership>>;
    Players onlineFriends, offlineFriends; // of the social network
    Players onlineInGameFriends, offlineInGameFriends;
    Players concurrents; // online players who aren't friends
    static void describe(Describe<Concurrents>&);
};

// The tournament that runs now.
struct CurrentBJTournamentTheme : Record {
    uint32_t specId = 0;
    double buyIn = unset, startingChips = unset;
    static void describe(Describe<CurrentBJTournamentTheme>&);
};

struct CurrentSlotsTournamentTheme : CurrentBJTournamentTheme {
    uint32_t nextSpecId = 0; // machine of the next tournament
    Date startTime; // server time; when a tournament starts that is entered now
    Date unfinishedUntil; // set if the player has left the running tournament: until then the return is free
    static void describe(Describe<CurrentSlotsTournamentTheme>&);
};

}
