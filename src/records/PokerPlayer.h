#pragma once
#include "base/Dictionary.h"
#include "records/PlayerIdentity.h"

namespace dataModel::poker {

// What the player prefers at poker tables, and has won there.
struct PokerPlayer : Record {
    bool bAutoReBuyIn = false, bAutoTopOff = false;
    Dictionary<int32_t, int32_t> tournamentThemeMedalCounts; // by tournament
    std::vector<Ref<const GameReference>> activeGames;
    static void describe(Describe<PokerPlayer>&);
};

}
