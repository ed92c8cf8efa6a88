#pragma once
#include "popups/GenericToaster.h"
#include "view/BaseViewMediator.h"

namespace model {
class ExperimentModel;
class GenericToasterModel;
class IMasterControlProgram;
}

namespace mediator {

// Shows one toaster after the other. Each waits for its turn in the queue of celebrations.
class GenericToasterViewMediator : public ViewMediatorOf<view::GenericToasterView> {
    void layoutComplete() override;
    bool mayShow() const;
    void pump();
    void show(view::Stage);
    void layOut();

    bool _isWaiting = false; // has asked for a turn
    view::Stage _pause; // held while the queue is paused

    Inject<view::ICelebrations> _celebrations;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ExperimentModel> _experiments;
};

}
