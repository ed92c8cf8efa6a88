#pragma once
#include "slots/classic/SlotsWindowMediator.h"
#include "slots/family/FamilySlotsView.h"

namespace mediator {

// Play at the family's machines: wins are shown line by line, and free spins begin when the player touches their splash.
class FamilySlotsMediator : public SlotsWindowMediator {
public:
    view::FamilySlotsView& view() const { return static_cast<view::FamilySlotsView&>(SlotsWindowMediator::view()); }
    void onBetResponse(const Answer&) override;
    void highlightOutcomes(WhatFollows::Wins, Callback<> complete) override;
    void freeSpinTransitionInComplete() override;
    void onFreeSpinsButtonClicked() override;
    void freeSpinTransitionOutComplete() override;
    bool isPaytableOverReels() const override;
    Ref<view::BaseDialog2View> makePaytable() override; // the family's paytable, if there is one for this theme
    void displayBonusGameStartTransition() override;
    // Uses the payout frame only for big wins, since the game itself has shown the win.
    void displayBonusGameEndTransition() override;

protected:
    virtual bool flashesAllFirst() const { return true; } // shows all wins at once before they are repeated line by line
    virtual display::DisplayObject* freeSpinSplash() const { return view().getControl("freeSpinSplash", true); }
    virtual void splashTouched() { } // the first free spin follows
    static void openToTouches(display::DisplayObject&); // pictures of a layout don't react to touches by default
    virtual bool totalHasScatterPayout() const { return true; } // the total of free spins has the win that started them
    dataModel::slots::FreeSpins& series() const;

private:
    void onSplashTouch(const display::TouchEvent&);
    Inject<model::SlotsBankModel> _bank;
};

// Plays the theme's animation for a big win (from 10 total bets) or a huge win (from 40). False for smaller wins.
bool showWinCelebration(view::FamilySlotsView&, double amount, double totalBet);

}
