#pragma once
#include "slots/machine/MachinePart.h"

namespace model {
class ExperimentModel;
}
namespace view {
class PopupManager;
}

namespace mediator {

// When the player has sat down, offers a gift for friends if the server has sent one.
class GiftOffers : public MachinePart {
public:
    explicit GiftOffers(SlotMachineMediator&);
    void setUp() override;

private:
    void offer();

    Inject<model::ExperimentModel> _experiments;
    Inject<model::SlotsBankModel> _bank;
    Inject<view::PopupManager> _popups;
};

}
