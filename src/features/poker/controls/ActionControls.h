#pragma once
#include "doors/Celebrations.h"
#include "poker/controls/PokerBets.h"
#include "poker/controls/TablePanel.h"

namespace ui::controls {
class ZAZButton;
}

namespace view {

class ActionControlsView : public TablePanel {
public:
    explicit ActionControlsView(PokerTableView& table)
        : TablePanel("poker/table/ActionControlsLayout.json", table)
    {
    }
};

}

namespace mediator {

class PreActionButtons;
class RaisePanel;

// The player's buttons in a hand: fold, call and raise, actions chosen before the turn, and the choice of cards to show at the
// end.
class ActionControlsMediator : public ViewMediatorOf<view::ActionControlsView> {
public:
    ActionControlsMediator();
    ~ActionControlsMediator() override;

private:
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;

    void keepStage();
    void setState(int state); // one of PokerEnums::ACTSTATE_
    bool isGroupShown(const char* group) const;
    void setCaption(ui::controls::ZAZButton*, const char* text, double amount = unset);
    void startTurn();
    void startShowdown();

    const model::PokerTableModel::Player* own() const;
    util::PokerBets::Round round() const;
    bool isLimit() const { return view().table.tableSpec->limitPoker; }
    void enableActionButtons(bool isShown, bool isEnabled);
    void disableActionButtons();
    void call();
    void fold();
    void raise();
    void confirmRaise();
    void bet(double total);
    void refused(const std::string& path);

    void enableBuyInButton(bool didFold = false);
    void buyIn();
    void enableShowMuckButtons(bool isShown);
    void chooseCards(bool view::TableTalk::*choice);
    bool hasChosenCards() const;

    int _state = 0;
    bool _wasAsked = false; // in the last turn; otherwise the player had chosen ahead
    Call _choiceEnds;
    Ref<PreActionButtons> _preActions;
    Ref<RaisePanel> _raisePanel;
    view::Stage _stage; // held while the player has a seat
    Inject<view::ICelebrations> _celebrations;
    Inject<Injector> _injector;
    Inject<model::ConsoleModel> _console;
    Inject<model::PokerTableModel> _model;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::PokerService> _service;
};

}
