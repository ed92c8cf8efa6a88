#pragma once
#include "slots/machine/MachinePart.h"

namespace model {
class DrinksModel;
class SlotsBankModel;
}

namespace mediator {

// The glasses of the neighbours at a machine, as long as there is something in them. The player's own stand in the bar above.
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
