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

// The jackpot that all players feed, as it grows over the reels. The server tells what it was one and two minutes ago; the banner
// counts from the one to the other.
class JackpotBanner : public MachinePart {
public:
    explicit JackpotBanner(SlotMachineMediator&);
    void setUp() override;

private:
    void show();
    void grow(); // each frame
    void follow(const Answer&);

    double _amount = unset, _growth = 0; // chips, and chips each second
    double _lastGrowth = 0;
    Date _lastWinner;
    Inject<model::SlotsBankModel> _bank;
    Inject<signals::BetableSlotsBetResponseSignal> _answered;
};

}
