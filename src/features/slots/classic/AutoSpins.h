#pragma once
#include "slots/classic/ClassicPart.h"

namespace mediator {

// Spins that follow by themselves: a number that the player has picked, or those that neighbours have given him.
class AutoSpins : public ClassicPart {
public:
    explicit AutoSpins(SlotsWindowMediator&);
    void tellWhatWaits(AfterSpin&) const override;
    bool play(WhatFollows::Step) override; // AutoSpin, SocialSpin

    void start(int count); // of the player's own
    void stop(); // these
    void stopSocialSpins();
    int left() const { return _autoplayCount; }
    bool isSocial() const { return _usesSocialSpins; } // neighbours' spins are played

private:
    int _autoplayCount = 0;
    bool _usesSocialSpins = false;
};

}
