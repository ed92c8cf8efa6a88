#pragma once
#include "slots/classic/ClassicPart.h"

namespace model {
class SlotsBankModel;
}

namespace mediator {

// A series of free spins, from the dusk before it to the sum that it has brought.
class FreeSpins : public ClassicPart {
public:
    explicit FreeSpins(SlotsWindowMediator&);
    void setUp() override;
    void introEnds(bool wasSeen) override; // some may wait since the last visit
    void spinEnds(const Answer&) override;
    void tellWhatWaits(AfterSpin&) const override;
    bool play(WhatFollows::Step) override; // StartFreeSpins, FreeSpin, EndFreeSpins

    bool isInSeries() const { return _phase != None; }
    bool awaitsStart() const { return _phase == Waiting; } // the player's

    // What the machine's moments of these names do.
    void transitionInComplete(bool showsPrompt = true);
    void start();
    void transitionOutComplete();

private:
    dataModel::slots::FreeSpins& record() const;
    void showRecord();
    void begin();
    void spin();
    void end();
    double totalBet() const; // of the series

    enum Phase { None, ComingIn, Waiting, Running, GoingOut } _phase = None;
    SpinGate::Hold _hold;

    Inject<model::SlotsBankModel> _bank;
    Inject<service::ISlotsService> _service;
};

}
