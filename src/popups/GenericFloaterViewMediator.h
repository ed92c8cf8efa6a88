#pragma once
#include "doors/Celebrations.h"
#include "popups/GenericFloater.h"
#include "view/BaseViewMediator.h"

namespace model {
class ExperimentModel;
class GenericFloaterModel;
class IGameSpecs;
}

namespace view {
class PopupManager;
}

namespace mediator {

// Lets one floater drift by at a time, in its turn among all that celebrates and tells, and none too soon after the last.
class GenericFloaterViewMediator : public ViewMediatorOf<view::GenericFloaterView> {
    void layoutComplete() override;
    void onRemoveFromStage() override;
    view::GenericFloater* floater() const;
    void makeWay();
    bool mayShow() const;
    void tryToPump();
    void pump();
    void show(view::Stage);

    Call _pumping;
    bool _isWaiting = false; // for the turn
    view::Stage _stage; // of the one that drifts, and of the dialog that it opens
    Inject<view::ICelebrations> _celebrations;
    Inject<view::PopupManager> _popups;
    Inject<model::GenericFloaterModel> _floaters;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    InjectOptional<service::IStatsController> _stats;
};

}
