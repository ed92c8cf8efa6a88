#pragma once
#include "machines/SpinResponseVariable.h"
#include "slots/template/TemplatePart.h"
#include "time/MainLoop.h"
#include <map>

namespace service {
class IPlayerService;
}
namespace view {
class IBonusGames;
}

namespace mediator {

// The games within the machine: what comes before and after them, and the mystery of three things to choose from. What they pay
// the server has decided already.
class BonusRounds : public TemplatePart {
public:
    explicit BonusRounds(SlotsTemplateMediator&);

    static const data::betable::SlotsOutcome* bonusOutcome(const Answer&); // none when it starts none
    bool start(const Answer&); // from a state that shows wins; false when there is none to start
    bool resumeSavedGame(); // that the player has left in its middle

    bool takeMystery(const Answer&); // true once for each spin that has one
    bool hasHadMystery() const { return _hasHadMystery; }
    void forgetMystery() { _hasHadMystery = false; }

    void refreshSpinResponseVariables(); // what the machine shows of its memory

private:
    void disposing() override;
    void removeGame();
    void enterWaiting();
    void enterIntro();
    void enterGame();
    void enterSummary();
    void enterOutro();
    void enterMystery();
    void showMystery();
    void leaveMystery();
    void pick(int item);
    void show(const dataModel::slots::SpinResponseVariable&, int32_t value);

    std::map<std::string, dataModel::slots::ShownVariable> _variables; // by their names
    Ref<const data::betable::SlotsOutcome> _outcome; // that brings the game
    Ref<view::BaseView> _game; // while one is shown
    std::optional<DrawingPause> _drawingPause; // until it can be seen whole
    Value _result; // of a game of skill
    bool _hasHadMystery = false, _isPicked = false;

    Inject<model::SlotsBankModel> _bank;
    Inject<view::IBonusGames> _games;
    Inject<view::ViewLayerManager> _layers;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IPlayerService> _playerService;
    Inject<service::ISlotsService> _service;
    Inject<BaseSignal> _hideHud{"HideHudContentSignal"}, _showHud{"ShowHudContentSignal"};
};

}
