#pragma once
#include "bonusGames/SlotsTemplateBonusGameView.h"

namespace view {

// One board, one list of prizes: picks until all have come to light, or one of them ends the game.
class SlotsTemplateSimplePickBonusGameView : public SlotsTemplateBonusGameView {
public:
    static constexpr const char* NAME = "view.slots.SlotsTemplateSimplePickBonusGameView"; // in specs
    using SlotsTemplateBonusGameView::SlotsTemplateBonusGameView;
    using Outcome = dataModel::bonus::PickBonusGameOutcome;
};

}

namespace mediator {

class SlotsTemplateSimplePickBonusGameMediator : public SlotsTemplateBonusGameMediator {
private:
    void onIntroEnd() override;
    void onStartGame() override;
    void pick(int item);
    void reveal();
    void showPayout(const dataModel::bonus::PickGamePrize&);
    void tellTotal();
    void setTouchable(bool);
    void animateClosed(const char* animation);
    bool hasPicksLeft() const { return _pickCount < _picks.size(); }

    dataModel::bonus::Prizes _picks;
    std::vector<bool> _isOpen; // by item
    size_t _pickCount = 0; // that have come to light
    int _picked = -1; // the item
    double _total = 0; // chips
    bool _canPick = false;
};

}
