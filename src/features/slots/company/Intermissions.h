#pragma once
#include "doors/Celebrations.h"
#include "slots/machine/MachinePart.h"

namespace mediator {

// Lets the queue of celebrations and messages continue only between two spins, never while reels turn.
class Intermissions : public MachinePart {
public:
    explicit Intermissions(SlotMachineMediator&);
    void setUp() override;
    bool allowsBet() override;
    bool letsNextSpinFollow() override;
    void spinBegins(SpinKind) override;
    void rests() override;

private:
    view::Stage _reels; // held from the start of a spin until its win has been seen
    Call _settling, _pressed;
    Inject<view::ICelebrations> _celebrations;
    Inject<BaseSignal> _reelsStopped{"SlotsReelsStopped"};
};

}
