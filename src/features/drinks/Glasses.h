#pragma once
#include "slots/machine/MachinePart.h"

namespace model {
class DrinksModel;
class SlotsBankModel;
}

namespace mediator {

// Shows the drinks of the other players at a slot machine. The player's own drinks are in the bar at the top.
class Glasses : public MachinePart {
public:
    explicit Glasses(SlotMachineMediator& machine)
        : MachinePart(machine)
    {
    }
    void setUp() override;

private:
    void show();

    Inject<model::DrinksModel> _drinks;
    Inject<model::SlotsBankModel> _bank;
};

}
