#pragma once
#include "slots/machine/WinDisplay.h"

namespace view {

// The wins of machines built by hand: each symbol says how often its sound comes, and a full line has one of its own.
class ClassicWinDisplay : public WinDisplay {
public:
    explicit ClassicWinDisplay(SlotMachineView&);

protected:
    bool isFlashed(const Outcome& outcome) const override { return outcome.hasWon(); }
    bool shouldHighlightOutcome(const Outcome& outcome) const override { return outcome.hasWon() && outcome.payout > 0; }
    void onPaylineAnimationStart(const Turn&, bool isFirstTime) override;
    void playHighlightSound(const Turn&, bool isFirstTime) override;
    void ended() override;

private:
    std::set<std::string> _sounded; // symbols that are heard once, since the last kill()
};

}
