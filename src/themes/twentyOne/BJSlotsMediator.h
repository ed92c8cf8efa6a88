#pragma once
#include "slots/classic/SlotsWindowMediator.h"
#include "twentyOne/BJSlotsView.h"

namespace mediator {

// A machine whose paylines are blackjack hands against one dealer. The win is shown when the dealer has drawn all cards.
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
    virtual void showHandValues(int reel); // called when a reel has stopped

    const char* paytableViewLayout = "bjSlotsPaytableViewLayout.json";

private:
    void dealerDone();

    Callback<> _settled; // continues the spin when the dealer has finished

    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"}, _dealerDone{"BJSlotsDealerDone"};
};

}
