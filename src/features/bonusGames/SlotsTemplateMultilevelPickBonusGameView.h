#pragma once
#include "bonusGames/SlotsTemplateBonusGameView.h"

namespace dataModel::bonus {

// One stage as it is played: prizes that are multiples of the bet are converted to chips.
struct PickBonusGameOutcomeHelper {
    Prizes picks, choices;
    double total = 0; // of all picks
    double neededToAdvance = 0; // chips
    int32_t initialPicks = unlimited;
    bool revealOnStage = false; // the stage has its own board
    int32_t picksAtStart() const { return std::min(int32_t(picks.size()), initialPicks); }
    Prizes unpicked() const; // the prizes of the items that aren't picked
};
using PickStages = std::vector<PickBonusGameOutcomeHelper>;

PickStages playableStages(const PickBonusGameOutcome&, const slots::PickBonusGame& rules);

}

namespace view {

// A pick game with one or several stages. The layout's context contains the totals of all stages from the start.
class SlotsTemplateMultilevelPickBonusGameView : public SlotsTemplateBonusGameView {
public:
    static constexpr const char* NAME = "view.slots.SlotsTemplateMultilevelPickBonusGameView"; // the class name in machine specs
    SlotsTemplateMultilevelPickBonusGameView(const SlotMachineSpec&, const std::string& layout, const SlotsOutcome&, Finished);
    using Outcome = dataModel::bonus::PickBonusGameOutcome;

    const dataModel::bonus::PickStages& bonusStageOutcomes() const { return _stages; }
    const dataModel::bonus::Prizes& stagePicks(int stage) const; // empty if there is no such stage
    const dataModel::bonus::Prizes& stageChoices(int stage) const { return _stages[size_t(stage)].choices; }
    const dataModel::bonus::PickGamePrize& stagePick(int stage, int pick) const { return *stagePicks(stage)[size_t(pick)]; }
    const dataModel::slots::PickBonusGame& rules() const { return *_rules; }

private:
    Ref<const dataModel::slots::PickBonusGame> _rules;
    dataModel::bonus::PickStages _stages;
};

}

namespace mediator {

// Each tap reveals the stage's next prize, whichever item is tapped. Further taps are accepted while items still open.
class SlotsTemplateMultilevelPickBonusGameMediator : public SlotsTemplateBonusGameMediator {
protected:
    using Prize = dataModel::bonus::PickGamePrize;
    using Item = display::DisplayObject;

    // For subclasses.
    virtual void onPickItemClick(Item&, int index);
    virtual void openBoard() { } // for the next stage
    virtual bool hasBoards() const; // each stage has a board of its own
    virtual bool isChanceCard(const Prize&) const { return false; } // revealed with the animation "chanceReveal"
    virtual bool tellsNumbers() const { return true; } // sets numbers in the layout's context, besides the texts

    const dataModel::bonus::PickStages& stages() const;
    view::SlotsTemplateMultilevelPickBonusGameView& game() const;
    bool hasPicksLeft() const { return size_t(_pickIndex) < game().stagePicks(_stageIndex).size(); } // in this stage
    const Prize& nextPick() const { return game().stagePick(_stageIndex, _pickIndex); }
    std::string boardName() const; // name of the group of items
    std::vector<Item*> board() const;
    bool isBoardOpen() const; // an item can be picked

    // Steps of a tap.
    const char* apply(const Prize&, int index); // returns the name of the reveal animation
    void writeValue(int index, const std::string&, const char* group = "pickItemValue");
    void tellAttributes(const Prize&);
    void tellPick(const std::string& text, double number);
    void setStagePicksRemaining(double);
    void earn(double chips);
    void finishTap(bool isChance = false);

    // Steps at the end of a reveal and of a stage.
    void countReveal();
    void showNextStageTotal();
    void closeStage();
    virtual void onRevealAnimationComplete();
    virtual void pickStageTransitionComplete(); // opens the next stage, or ends the game
    virtual void revealUnpickedValues();
    virtual void finalStageTransitionComplete();

    int _stageIndex = 0, _pickIndex = 0, _stagePickAnimationsComplete = 0;
    double _totalPickPoints = 0, _stagePickPoints = 0, _totalPointsWithMult = 0, _currentMultiplier = 1;
    double _stagePicksRemaining = 0, _totalPicksRemaining = 0;

private:
    void onIntroEnd() override;
    void onStartGame() override;
    void onTouch(const display::TouchEvent&, Item&, int index);
    void multiply(double factor);
    void addPicks(double count);
    void tellTotal();
    void creditRemainingPicks();
    void revealUnpickedStageValues();
    int labelOffset() const;

    std::vector<std::string> _staggeredStageTotals; // shown one by one as the reveals end, oldest first
    bool _isStageClosing = false, _hasRevealedAll = false;
};

}
