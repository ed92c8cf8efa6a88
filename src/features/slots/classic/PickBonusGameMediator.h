#pragma once
#include "machines/PickBonus.h"
#include "view/BaseViewMediator.h"

namespace service {
class ISlotsService;
}
namespace ui::controls {
class OdometerLabel;
}

namespace view {

struct PickBonusGameScreen { // a view that can show such a game
    virtual ~PickBonusGameScreen() = default;
    virtual const data::betable::SlotsOutcome& outcome() const = 0;
};

}

namespace mediator {

// Picks on one board after the other. The server has decided what the player finds, whichever item he takes; what is left lies
// open behind his last pick. A theme derives from it and fills what it wants to show in a way of its own.
class PickBonusGameMediator : public BaseViewMediator {
protected:
    using PickGamePrize = dataModel::bonus::PickGamePrize;
    using DisplayObject = display::DisplayObject;

    void postConstruct() override;
    void onAddedToStage() override;
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    FrameClock& clock() override;

    // For themes.
    virtual void transitionToNextStage() { } // before each board, also the first
    virtual void onTouchHover(const display::TouchEvent&) { }
    virtual void doPickPayoutMultiplierVisuals(DisplayObject& item, const PickGamePrize&);
    virtual void doPickBounusMulitiplierVisuals(DisplayObject& item, const PickGamePrize&);
    virtual void doPickBonusPickVisuals(DisplayObject&, const PickGamePrize&) { }
    virtual void doPickSpinVisuals(DisplayObject&, const PickGamePrize&) { }
    virtual void doPickBustVisuals(DisplayObject&, const PickGamePrize&) { }
    virtual void bonusItemPickAnimComplete(DisplayObject& item); // it has faded
    virtual void doReveal(DisplayObject& item, DisplayObject* label, const PickGamePrize&);
    virtual void showTotalWinnings() { } // behind the last board

    void initializePicksForNextStage(bool setItemNames = true);
    void cleanupPickFromStage();
    void checkForNextPhase();
    void endGame();
    void showOthers();
    void updateWinAmountText();
    int findBonusIndex(const DisplayObject& item) const; // on the current board; -1: it is none of it
    double winnings() const; // in whole chips

    Ref<processes::MiniProcessManager> _miniProcessManager; // of all that moves in the game
    Ref<const dataModel::bonus::PickBonusGameOutcome> _bonusResults;
    Ref<const dataModel::bonus::PickStageOutcome> _stageOutcome;
    dataModel::bonus::Prizes _picks; // of this stage
    size_t _pickCount = 0, _totalPicks = 0; // in this stage, and in all
    std::vector<int> _indices; // the places, shuffled; the first ones are taken
    const DisplayObject* _lastPickedBonusItem = nullptr; // only to compare
    size_t _currentStage = 0;
    double _payoutMuliplier = 0, _bonusMulitplier = 1, _bet = 0, _spins = 0;
    bool _doReveal = true; // what the others held
    bool _useAllBonusItems = false; // also those behind which nothing lies
    ui::controls::OdometerLabel* _winAmountLabel = nullptr;

    std::string _winAmountLabelName = "winAmountLabel", _currentStageBonusItemGroup = "bonusItem",
                _currentStageBonusItemTextGroup = "bonusItemLabel", _pickAmountLabelName = "pickAmount";
    std::string payoutMultiplierSound = "bonusPickSounds", bonusMultiplierSound = "bonusPickSounds",
                picksSound = "bonusPickSounds", spinsSound = "bonusPickSounds", bustSound = "bonusPickErrorSounds";

private:
    void onTouch(const display::TouchEvent&, DisplayObject& item);
    void pick(DisplayObject& item, const PickGamePrize&);
    void takeStage();
    void showPick(DisplayObject& item, const std::string& text);
    std::string chips(const PickGamePrize&) const;
    void playSound(const std::string&) const;

    Inject<processes::ProcessManager> _processes;
    Inject<service::ISlotsService> _service;
    Inject<BaseSignal> _hide{"HideBonusGameSignal"}, _remove{"RemoveBonusGameSignal"};
};

}
