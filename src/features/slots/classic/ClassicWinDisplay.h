#pragma once
#include "slots/machine/WinDisplay.h"

namespace view {

// The display of wins at hand-built machines. The specs of the symbols say how often their sounds are played; a line over all
// reels has its own sound.
class ClassicWinDisplay : public WinDisplay {
public:
    explicit ClassicWinDisplay(SlotMachineView&);

protected:
    bool isFlashed(const Outcome& outcome) const override { return outcome.hasWon(); }
    bool shouldHighlightOutcome(const Outcome& outcome) const override { return outcome.hasWon() && outcome.payout > 0; }
    bool fadesSymbols() const override { return false; }
    void onPaylineAnimationStart(const Turn&, bool isFirstTime) override;
    void playHighlightSound(const Turn&, bool isFirstTime) override;
    void ended() override;

private:
    std::set<std::string> _sounded; // symbols whose sound isn't played again before the next kill()
};

}
