#pragma once
#include "base/Object.h"
#include <string>

namespace dataModel::spec {

// What the game server defines once for everybody: levels, themes, machines, products.
struct BaseSpec : Record {
    int32_t id = 0;
    std::string minimumClientVersion;
    static void describe(Describe<BaseSpec>&);
};

}
