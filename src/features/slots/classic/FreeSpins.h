#pragma once
#include "slots/classic/ClassicPart.h"

namespace model {
class SlotsBankModel;
}

namespace mediator {

// A series of free spins: transition, spins, and the total win.
class FreeSpins : public ClassicPart {
public:
    explicit FreeSpins(SlotsWindowMediator&);
    void setUp() override;
    void introEnds(bool wasSeen) override; // free spins may be left from the last visit
    void spinEnds(const Answer&) override;
    void tellWhatWaits(AfterSpin&) const override;
    bool play(WhatFollows::Step) override; // the steps StartFreeSpins, FreeSpin and EndFreeSpins

    bool isInSeries() const { return _phase != None; }
    bool awaitsStart() const { return _phase == Waiting; } // the player has to start the series

    // Called by the corresponding functions of SlotsWindowMediator, which themes can override.
    void transitionInComplete(bool showsPrompt = true);
    void start();
    void transitionOutComplete();

private:
    dataModel::slots::FreeSpins& record() const;
    void showRecord();
    void begin();
    void spin();
    void end();
    double lineBet() const; // of the spin that has won the series
    int lines() const;

    enum Phase { None, ComingIn, Waiting, Running, GoingOut } _phase = None;
    SpinGate::Hold _hold;

    Inject<model::SlotsBankModel> _bank;
    Inject<service::ISlotsService> _service;
};

}
