#pragma once
#include "twentyOne/BJSlotsMediator.h"

namespace view {

// Quayside Twenty-One: a puffin deals on a fish crate.
class BanditView : public BJSlotsView {
public:
    BanditView(const SlotMachineSpec& machine, bool skipSplash)
        : BJSlotsView(machine, "slots/21Rirada/21RiradaLayout.json", skipSplash)
    {
    }
};

}

namespace mediator {

class BanditMediator : public BJSlotsMediator { };

}
