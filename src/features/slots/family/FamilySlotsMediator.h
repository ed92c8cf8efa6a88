#pragma once
#include "slots/classic/SlotsWindowMediator.h"
#include "slots/family/FamilySlotsView.h"

namespace mediator {

// How the machines of the family are played: wins come line by line, and free spins begin with a touch on their splash.
class FamilySlotsMediator : public SlotsWindowMediator {
public:
    view::FamilySlotsView& view() const { return static_cast<view::FamilySlotsView&>(SlotsWindowMediator::view()); }
    void highlightOutcomes(WhatFollows::Wins, Callback<> complete) override;
    void freeSpinTransitionInComplete() override;
    void onFreeSpinsButtonClicked() override;
    void freeSpinTransitionOutComplete() override;
    bool isPaytableOverReels() const override;
    Ref<view::BaseDialog2View> makePaytable() override; // its own, where the theme has one
    void displayBonusGameStartTransition() override;
    void displayBonusGameEndTransition() override; // the game has told what it pays: a frame comes for great prizes only

protected:
    virtual bool flashesAllFirst() const { return true; } // before a win that nobody waits for goes round line by line
    virtual display::DisplayObject* freeSpinSplash() const { return view().getControl("freeSpinSplash", true); }
    virtual void splashTouched() { } // the first free spin follows
    static void openToTouches(display::DisplayObject&); // pictures of a layout are not by themselves
    double scatterPayout() const; // of what has brought the free spins
    dataModel::slots::FreeSpins& series() const;

private:
    void onSplashTouch(const display::TouchEvent&);
    Inject<model::SlotsBankModel> _bank;
};

// For themes whose wins are announced by an animation of their own: from ten total bets on a big one, from forty a huge one.
bool showWinCelebration(view::FamilySlotsView&, double amount, double totalBet);

}
