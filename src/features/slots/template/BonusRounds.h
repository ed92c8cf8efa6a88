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

// Bonus games: what comes before and after them, and the mystery bonus, where the player picks one of three items. The server has
// already decided what they pay.
class BonusRounds : public TemplatePart {
public:
    explicit BonusRounds(SlotsTemplateMediator&);

    static const data::betable::SlotsOutcome* bonusOutcome(const Answer&); // null if the spin starts no bonus game
    bool start(const Answer&); // call it in a state that shows wins; false if the spin starts no bonus game
    bool hasSavedGame() const; // the player has left one unfinished
    bool resumeSavedGame(); // prepares it; false: there is none

    bool takeMystery(const Answer&); // true once for each spin with a mystery bonus
    bool hasHadMystery() const { return _hasHadMystery; }
    void forgetMystery() { _hasHadMystery = false; }

    void refreshSpinResponseVariables(); // shows the values that the machine keeps between spins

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

    std::map<std::string, dataModel::slots::ShownVariable> _variables; // by SpinResponseVariable::key()
    Ref<const data::betable::SlotsOutcome> _outcome; // starts the bonus game
    Ref<view::BaseView> _game; // null while none is shown
    std::optional<DrawingPause> _drawingPause; // held until the game's layout is complete
    Value _result; // of a skill game
    bool _hasHadMystery = false, _isPicked = false;

    Inject<model::SlotsBankModel> _bank;
    Inject<view::IBonusGames> _games;
    Inject<view::ViewLayerManager> _layers;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IPlayerService> _playerService;
    Inject<service::ISlotsService> _service;
    Inject<BaseSignal> _hideHud{"HideHudContentSignal"}, _showHud{"ShowHudContentSignal"}, _remove{"RemoveBonusGameSignal"};
};

}
