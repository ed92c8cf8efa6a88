#pragma once
#include "base/Numbers.h"
#include "base/Object.h"
#include <string>

namespace model {

// The player's account at the real-money service. After a change, "BetablePlayerModelChanged" is dispatched with the names of the
// changed properties.
class BetablePlayerModel : public Object {
public:
    std::string id, firstName, lastName;
    double realBalance = unset, sandboxBalance = unset; // NaN until the wallet is loaded
};

}
