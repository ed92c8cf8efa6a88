#pragma once
#include "slots/classic/SlotsWindowMediator.h"
#include "twentyOne/BJSlotsView.h"

namespace mediator {

// Plays back how nine hands fare against the dealer. What a spin has won waits until he has all his cards.
class BJSlotsMediator : public SlotsWindowMediator {
public:
    view::BJSlotsView& view() const { return static_cast<view::BJSlotsView&>(SlotsWindowMediator::view()); }

    void spin() override;
    bool canPlaySpinSound() const override;
    void onBetResponse(const Answer&) override;
    void onReelsStopped(Callback<> settled) override;
    bool hurry() override;
    void highlightOutcomes(WhatFollows::Wins, Callback<> complete) override;
    void displayBigWinMessage(const Answer&) override;
    bool isPaytableOverReels() const override { return false; }
    Ref<view::BaseDialog2View> makePaytable() override;

protected:
    void postConstruct() override;
    void begin() override;
    virtual void showHandValues(int reel); // with its cards

    const char* paytableViewLayout = "bjSlotsPaytableViewLayout.json";

private:
    void dealerDone();

    Callback<> _settled; // while the dealer has his turn

    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"}, _dealerDone{"BJSlotsDealerDone"};
};

}
