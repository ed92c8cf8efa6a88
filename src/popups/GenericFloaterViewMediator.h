#pragma once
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

// Lets one floater drift by at a time, and none too soon after the last.
class GenericFloaterViewMediator : public ViewMediatorOf<view::GenericFloaterView> {
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void makeWay();
    void tryToPump();
    void pump();

    Call _pumping;
    Inject<view::PopupManager> _popups;
    Inject<model::GenericFloaterModel> _floaters;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    InjectOptional<service::IStatsController> _stats;
};

}
