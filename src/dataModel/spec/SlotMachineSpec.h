#pragma once
#include "base/Date.h"
#include "dataModel/spec/BaseSpec.h"

namespace dataModel::spec {

// A slot machine.
struct SlotMachineSpec : BaseSpec {
    int32_t minLevel = 0;
    Date releaseDate;
    int32_t mapTickets = 0; // torches that open the way to it on the map
    bool tournament = false; // only tournaments are played at it
    static void describe(Describe<SlotMachineSpec>&);
};

}
