#pragma once
#include "base/Date.h"
#include "slots/machine/MachinePart.h"

namespace model {
class SlotsBankModel;
}

namespace signals {
struct BetableSlotsBetResponseSignal;
}

namespace mediator {

// The progressive jackpot, into which all players pay, as a growing number over the reels. The server sends the amounts of one
// and of two minutes ago; the banner starts with the older one and grows at the same rate.
class JackpotBanner : public MachinePart {
public:
    explicit JackpotBanner(SlotMachineMediator&);
    void setUp() override;

private:
    void show();
    void grow(); // called in each frame
    void follow(const Answer&);

    double _amount = unset, _growth = 0; // chips; chips per second
    double _lastGrowth = 0;
    Date _lastWinner;
    Inject<model::SlotsBankModel> _bank;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
};

}
