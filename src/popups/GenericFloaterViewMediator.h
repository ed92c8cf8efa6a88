#pragma once
#include "doors/Celebrations.h"
#include "popups/GenericFloater.h"
#include "view/BaseViewMediator.h"

namespace model {
class ExperimentModel;
class GenericFloaterModel;
class IGameSpecs;
class IMasterControlProgram;
}

namespace view {
class PopupManager;
}

namespace mediator {

// Shows one floater at a time. Each waits for the cooldown and, except in a race, for its turn in the queue of celebrations.
class GenericFloaterViewMediator : public ViewMediatorOf<view::GenericFloaterView> {
    void layoutComplete() override;
    void onRemoveFromStage() override;
    view::GenericFloater* floater() const;
    void makeWay();
    bool mayShow() const;
    bool isInRace() const; // a tournament at a slot machine or blackjack table, and no dialog covers it
    void tryToPump();
    void pump();
    void show(view::Stage);

    Call _pumping;
    bool _isWaiting = false; // has asked for a turn
    view::Stage _stage; // held while a floater or its dialog is visible
    Inject<view::ICelebrations> _celebrations;
    Inject<view::PopupManager> _popups;
    Inject<model::GenericFloaterModel> _floaters;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<service::IStatsController> _stats;
};

}
