#pragma once
#include "slots/classic/ClassicPart.h"

namespace mediator {

// How a win is shown: words, coins, fire and frames.
class Celebrations : public ClassicPart {
public:
    explicit Celebrations(SlotsWindowMediator&);
    void spinEnds(const Answer&) override; // is it great?
    void tellWhatWaits(AfterSpin&) const override;
    void winShows(const Answer&, const WhatFollows&) override;
    bool play(WhatFollows::Step) override; // Jackpot, BigWin

    // Over the machine; it is over at once when nothing was won.
    enum Kind { SingleSpin, BonusGame, FreeSpinSeries };
    void showPayout(double amount, Kind, Callback<> complete);

private:
    bool _hasJackpotWin = false, _hasBigWin = false;
};

}
