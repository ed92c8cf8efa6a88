#pragma once
#include "popups/GenericToaster.h"
#include "view/BaseViewMediator.h"

namespace model {
class ExperimentModel;
class GenericToasterModel;
class IMasterControlProgram;
}

namespace mediator {

// Shows one toaster after the other, each in its turn among all that celebrates and tells.
class GenericToasterViewMediator : public ViewMediatorOf<view::GenericToasterView> {
    void layoutComplete() override;
    bool mayShow() const;
    void pump();
    void show(view::Stage);
    void layOut();

    bool _isWaiting = false; // for the turn
    view::Stage _pause; // while toasters are to stay away

    Inject<view::ICelebrations> _celebrations;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ExperimentModel> _experiments;
};

}
