#pragma once
#include "base/Value.h"
#include "records/BaseSpec.h"

namespace dataModel::spec {

// Something that can happen at a table and that the server counts. The client only keeps these records.
struct Scenario : BaseSpec {
    Value counter; // category, action, label, qualifier and type
    static void describe(Describe<Scenario>&);
};

// The server's different scenarios share this record; each uses some of the fields.
struct HandScenario : Scenario {
    int32_t chipAmount = 0, numFriends = 0, initialHandValue = 0, numCards = 0, cardCount = 0, numOfAKind = 0, numWins = 0,
            numLosses = 0;
    bool isMaxCity = false, maxCityRequired = false, needWinner = false, orGreater = false, matchRankRequired = false;
    std::string flushSuit, kindRankString;
    static void describe(Describe<HandScenario>&);
};

}
