#pragma once
#include "base/Dictionary.h"
#include "records/PlayerIdentity.h"

namespace dataModel::poker {

// The player's settings and results at poker tables.
struct PokerPlayer : Record {
    bool bAutoReBuyIn = false, bAutoTopOff = false;
    Dictionary<int32_t, int32_t> tournamentThemeMedalCounts; // number of medals, by tournament
    std::vector<Ref<const GameReference>> activeGames;
    static void describe(Describe<PokerPlayer>&);
};

}
