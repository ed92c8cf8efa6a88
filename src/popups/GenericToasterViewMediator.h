#pragma once
#include "popups/GenericToaster.h"
#include "view/BaseViewMediator.h"
#include <set>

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
    void show(view::Stage, bool isInPlay = false);
    void layOut();

    std::set<view::ICelebrations::Rank> _asked; // the ranks of the turns that it waits for
    view::Stage _pause; // held while the queue is paused

    Inject<view::ICelebrations> _celebrations;
    Inject<model::GenericToasterModel> _toasters;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ExperimentModel> _experiments;
};

}
