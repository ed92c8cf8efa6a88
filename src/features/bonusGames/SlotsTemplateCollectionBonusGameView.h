#pragma once
#include "bonusGames/SlotsTemplateMultilevelPickBonusGameView.h"

namespace view {

// Among the prizes are chance cards, which come to light in their own way.
class SlotsTemplateCollectionBonusGameView : public SlotsTemplateMultilevelPickBonusGameView {
public:
    static constexpr const char* NAME = "view.slots.SlotsTemplateCollectionBonusGameView"; // in specs
    using SlotsTemplateMultilevelPickBonusGameView::SlotsTemplateMultilevelPickBonusGameView;
};

}

namespace mediator {

class SlotsTemplateCollectionBonusGameMediator : public SlotsTemplateMultilevelPickBonusGameMediator {
private:
    bool isChanceCard(const Prize& prize) const override
    {
        return prize.type == Prize::PAYOUT_MULTIPLIER && prize.attributes["type"].text() == "chance";
    }
};

}
