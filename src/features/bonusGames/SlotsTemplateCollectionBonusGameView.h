#pragma once
#include "bonusGames/SlotsTemplateMultilevelPickBonusGameView.h"

namespace view {

// A pick game with chance cards among its prizes, which have an animation of their own.
class SlotsTemplateCollectionBonusGameView : public SlotsTemplateMultilevelPickBonusGameView {
public:
    static constexpr const char* NAME = "view.slots.SlotsTemplateCollectionBonusGameView"; // the class name in machine specs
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
