#pragma once
#include "machines/SlotsOutcome.h"
#include "slots/classic/BonusScreen.h"
#include "view/BaseViewMediator.h"

namespace view {

// The animation of a ship on the way to the bonus game, and back to the machine.
class ZazorevoViZevUdedoTransitionView : public BonusScreen {
public:
    using SlotsOutcome = data::betable::SlotsOutcome;
    explicit ZazorevoViZevUdedoTransitionView(const SlotsOutcome* outcome = nullptr); // null: on the way to the game
    const Ref<const SlotsOutcome> outcome;

private:
    void layoutComplete() override;
};

}

namespace mediator {

class ZazorevoViZevUdedoTransitionMediator : public ViewMediatorOf<view::ZazorevoViZevUdedoTransitionView> {
private:
    void registerListeners() override;
    void layoutComplete() override;
    void ambientAnimation();
    void shipMovement();

    Inject<BaseSignal> _game{"DisplayBonusGameSignal"}, _hideGame{"HideBonusGameSignal"},
        _hideTransition{"HideBonusGameTransitionSignal"};
};

}
