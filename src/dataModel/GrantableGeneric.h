#pragma once
#include "base/Object.h"
#include <string>

namespace dataModel {

// One grant or reward, whatever its kind.
struct GrantableGeneric : Record {
    std::string _type; // the server's name of the kind
    std::string _t; // a short one, in requests of friends
    double specId = 0;
    int32_t quantity = 1;
    int64_t amount = 0, spins = 0, xp = 0;
    const std::string& grantType() const { return _type; }
    static void describe(Describe<GrantableGeneric>&);
};

}
