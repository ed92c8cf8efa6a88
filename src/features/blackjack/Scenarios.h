#pragma once
#include "base/Value.h"
#include "records/BaseSpec.h"

namespace dataModel::spec {

// What may happen at a table, as the server counts it. The client only keeps these.
struct Scenario : BaseSpec {
    Value counter; // of its measure: category, action, label, qualifier, type
    static void describe(Describe<Scenario>&);
};

// All kinds in one record; each uses some of the fields.
struct HandScenario : Scenario {
    int32_t chipAmount = 0, numFriends = 0, initialHandValue = 0, numCards = 0, cardCount = 0, numOfAKind = 0, numWins = 0,
            numLosses = 0;
    bool isMaxCity = false, maxCityRequired = false, needWinner = false, orGreater = false, matchRankRequired = false;
    std::string flushSuit, kindRankString;
    static void describe(Describe<HandScenario>&);
};

}
