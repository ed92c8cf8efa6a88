#pragma once
#include "base/Numbers.h"
#include "base/Object.h"
#include <string>

namespace model {

// The player's account at the real-money service. "BetablePlayerModelChanged" names the properties that have changed.
class BetablePlayerModel : public Object {
public:
    std::string id, firstName, lastName;
    double realBalance = unset, sandboxBalance = unset; // until the wallet is there
};

}
