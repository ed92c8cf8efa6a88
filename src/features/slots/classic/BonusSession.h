#pragma once
#include "slots/classic/ClassicPart.h"

namespace data::betable {
struct SlotsOutcome;
}

namespace mediator {

// One bonus game: from the way there to its pay, which shows exactly once however the game ends. Meanwhile the machine is hidden,
// its gate shut and the player's seat kept. A theme opens its screens in displayBonusGameStartTransition() and those after it.
class BonusSession : public ClassicPart {
public:
    explicit BonusSession(SlotsWindowMediator&);
    void spinEnds(const Answer&) override;
    void tellWhatWaits(AfterSpin&) const override;
    bool play(WhatFollows::Step) override; // BonusGame

    const data::betable::SlotsOutcome* outcome() const { return _bonusOutcome.get(); } // that brings the game; none without one
    void showBonusGameResults(); // the game is over, or can't be shown

private:
    Ref<const data::betable::SlotsOutcome> _bonusOutcome;
    SpinGate::Hold _hold;
};

}
