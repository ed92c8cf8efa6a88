#pragma once
#include "slots/machine/MachinePart.h"

namespace model {
class Jackpots;
class SlotsBankModel;
}

namespace signals {
struct BetableSlotsBetResponseSignal;
}

namespace mediator {

// The progressive jackpot, into which all players pay, as a growing number over the reels.
class JackpotBanner : public MachinePart {
public:
    explicit JackpotBanner(SlotMachineMediator&);
    void setUp() override;

private:
    void show();
    void update(); // called in each frame
    void follow(const Answer&);

    Inject<model::Jackpots> _jackpots;
    Inject<model::SlotsBankModel> _bank;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
};

}
