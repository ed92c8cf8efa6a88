#pragma once
#include "machines/SlotsOutcome.h"
#include "slots/classic/BonusScreen.h"
#include "view/BaseViewMediator.h"

namespace view {

// A ship brings the player to the crates, and back to his machine when they are open.
class ZazorevoViZevUdedoTransitionView : public BonusScreen {
public:
    using SlotsOutcome = data::betable::SlotsOutcome;
    explicit ZazorevoViZevUdedoTransitionView(const SlotsOutcome* outcome = nullptr); // none on the way there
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
