#pragma once
#include "doors/Celebrations.h"
#include "slots/machine/MachinePart.h"

namespace mediator {

// Whatever celebrates and tells comes between two spins, never over reels that turn.
class Intermissions : public MachinePart {
public:
    explicit Intermissions(SlotMachineMediator&);
    void setUp() override;
    bool allowsBet() override;
    bool letsNextSpinFollow() override;
    void spinBegins(SpinKind) override;
    void rests() override;

private:
    view::Stage _reels; // as long as they are looked at
    Call _settling, _pressed;
    Inject<view::ICelebrations> _celebrations;
    Inject<BaseSignal> _reelsStopped{"SlotsReelsStopped"};
};

}
