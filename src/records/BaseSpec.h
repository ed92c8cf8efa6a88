#pragma once
#include "base/Value.h"

namespace dataModel::spec {

// Base of all specs: records that the game server defines once for all players, such as levels, themes, machines and products.
struct BaseSpec : Record {
    int32_t id = 0;
    std::string minimumClientVersion;
    Value plainFields() const; // all numbers, texts and flags by name, for the layouts of its game
    static void describe(Describe<BaseSpec>&);
};

}
