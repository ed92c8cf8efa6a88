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

struct PickBonusGameScreen { // a view that can show a pick game
    virtual ~PickBonusGameScreen() = default;
    virtual const data::betable::SlotsOutcome& outcome() const = 0;
};

}

namespace mediator {

// A bonus game in which the player picks items, on one board after the other. The server has decided which prizes appear,
// whichever items are picked. After the last pick the prizes of the other items are revealed. Themes can derive from it and
// override the effects; so far none does.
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

    // Overridden by themes
    virtual void transitionToNextStage() { } // called before each board, also the first
    virtual void onTouchHover(const display::TouchEvent&) { }
    virtual void doPickPayoutMultiplierVisuals(DisplayObject& item, const PickGamePrize&);
    virtual void doPickBounusMulitiplierVisuals(DisplayObject& item, const PickGamePrize&);
    virtual void doPickBonusPickVisuals(DisplayObject&, const PickGamePrize&) { }
    virtual void doPickSpinVisuals(DisplayObject&, const PickGamePrize&) { }
    virtual void doPickBustVisuals(DisplayObject&, const PickGamePrize&) { }
    virtual void bonusItemPickAnimComplete(DisplayObject& item); // the picked item has faded out
    virtual void doReveal(DisplayObject& item, DisplayObject* label, const PickGamePrize&);
    virtual void showTotalWinnings() { } // called after the last board

    void initializePicksForNextStage(bool setItemNames = true);
    void cleanupPickFromStage();
    void checkForNextPhase();
    void endGame();
    void showOthers();
    void updateWinAmountText();
    double winnings() const; // in whole chips

    Ref<processes::MiniProcessManager> _miniProcessManager; // the clock of all animations of the game
    Ref<const dataModel::bonus::PickBonusGameOutcome> _bonusResults;
    Ref<const dataModel::bonus::PickStageOutcome> _stageOutcome;
    dataModel::bonus::Prizes _picks; // of the current stage
    size_t _pickCount = 0, _totalPicks = 0; // in this stage; in all stages
    std::vector<int> _indices; // shuffled indices of the items; only the first ones are used
    const DisplayObject* _lastPickedBonusItem = nullptr; // only compared, never dereferenced
    size_t _currentStage = 0;
    double _payoutMuliplier = 0, _bonusMulitplier = 1, _bet = 0, _spins = 0;
    bool _doReveal = true; // reveal the prizes of the other items
    bool _useAllBonusItems = false; // also items without a prize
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
