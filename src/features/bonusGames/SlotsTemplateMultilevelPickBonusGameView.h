#pragma once
#include "bonusGames/SlotsTemplateBonusGameView.h"

namespace dataModel::bonus {

// One stage as it is played: prizes of money are chips here.
struct PickBonusGameOutcomeHelper {
    Prizes picks, choices;
    double total = 0; // of all picks
    double neededToAdvance = 0; // chips
    int32_t initialPicks = unlimited;
    bool revealOnStage = false; // it has a board of its own
    int32_t picksAtStart() const { return std::min(int32_t(picks.size()), initialPicks); }
    Prizes unpicked() const; // what the rest of the board holds
};
using PickStages = std::vector<PickBonusGameOutcomeHelper>;

PickStages playableStages(const PickBonusGameOutcome&, const slots::PickBonusGame& rules);

}

namespace view {

// Picks over one or several stages. Its layout knows from the beginning what each stage will bring.
class SlotsTemplateMultilevelPickBonusGameView : public SlotsTemplateBonusGameView {
public:
    static constexpr const char* NAME = "view.slots.SlotsTemplateMultilevelPickBonusGameView"; // in specs
    SlotsTemplateMultilevelPickBonusGameView(const SlotMachineSpec&, const std::string& layout, const SlotsOutcome&, Finished);
    using Outcome = dataModel::bonus::PickBonusGameOutcome;

    const dataModel::bonus::PickStages& bonusStageOutcomes() const { return _stages; }
    const dataModel::slots::PickBonusGame& rules() const { return *_rules; }

private:
    Ref<const dataModel::slots::PickBonusGame> _rules;
    dataModel::bonus::PickStages _stages;
};

}

namespace mediator {

// Each tap brings the stage's next prize to light, on whatever the player has touched. He may go on while others still open.
class SlotsTemplateMultilevelPickBonusGameMediator : public SlotsTemplateBonusGameMediator {
protected:
    using Prize = dataModel::bonus::PickGamePrize;
    using Item = display::DisplayObject;

    // What another kind of game does in its own way.
    virtual void onPickItemClick(Item&, int index);
    virtual void openBoard() { } // for the next stage
    virtual bool hasBoards() const; // one for each stage
    virtual bool isChanceCard(const Prize&) const { return false; } // it comes to light by itself, with "chanceReveal"
    virtual bool tellsNumbers() const { return true; } // to its layout, besides the texts

    const dataModel::bonus::PickStages& stages() const;
    bool hasPicksLeft() const; // in this stage
    const Prize& nextPick() const { return *stages()[size_t(_stageIndex)].picks[size_t(_pickIndex)]; }
    std::string boardName() const; // the group of things to pick
    std::vector<Item*> board() const;
    bool isBoardOpen() const; // something on it can be picked

    // The parts of a tap.
    const char* apply(const Prize&, int index); // gives the animation that shows it
    void writeValue(int index, const std::string&, const char* group = "pickItemValue");
    void tellAttributes(const Prize&);
    void tellPick(const std::string& text, double number);
    void setStagePicksRemaining(double);
    void earn(double chips);
    void finishTap(bool isChance = false);

    // The parts of an end.
    void countReveal();
    void showNextStageTotal();
    void closeStage();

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
    void onRevealAnimationComplete();
    void revealUnpickedStageValues();
    void revealUnpickedValues();
    void pickStageTransitionComplete();
    void finalStageTransitionComplete();
    int labelOffset() const;

    std::vector<std::string> _staggeredStageTotals; // the oldest first
    bool _isStageClosing = false, _hasRevealedAll = false;
};

}
