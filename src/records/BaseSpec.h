#pragma once
#include "base/Object.h"
#include <string>

namespace dataModel::spec {

// Base of all specs: records that the game server defines once for all players, such as levels, themes, machines and products.
struct BaseSpec : Record {
    int32_t id = 0;
    std::string minimumClientVersion;
    static void describe(Describe<BaseSpec>&);
};

}
