#pragma once
#include "bonusGames/SlotsTemplateBonusGameView.h"

namespace view {

// A pick game with one board and one list of prizes: it ends when all are revealed, or with a bust.
class SlotsTemplateSimplePickBonusGameView : public SlotsTemplateBonusGameView {
public:
    static constexpr const char* NAME = "view.slots.SlotsTemplateSimplePickBonusGameView"; // the class name in machine specs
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
    size_t _pickCount = 0; // number of revealed prizes
    int _picked = -1; // index of the item
    double _total = 0; // chips
    bool _canPick = false;
};

}
