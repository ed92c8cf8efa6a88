#pragma once
#include "popups/GenericToaster.h"
#include "view/BaseViewMediator.h"

namespace model {
class ExperimentModel;
class GenericToasterModel;
class IMasterControlProgram;
}

namespace view {
class PopupManager;
}

namespace mediator {

// Shows one toaster after the other.
class GenericToasterViewMediator : public ViewMediatorOf<view::GenericToasterView> {
    void layoutComplete() override;
    void pump();
    void layOut();

    Inject<view::PopupManager> _popups;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ExperimentModel> _experiments;
};

}
