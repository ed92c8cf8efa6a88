#pragma once
#include "slots/family/FamilySlotsMediator.h"

namespace view {

// The otter fries on a rocking boat: nine drums with one symbol each.
class ZodizuVadodurezaduZizeraView : public FamilySlotsView {
public:
    ZodizuVadodurezaduZizeraView(const SlotMachineSpec&, bool skipSplash);
    void playFreeSpinTransitionInAnimation() override;
    Ref<PayoutFrame> makePayoutFrame() override;
    display::DisplayObject* freespinSplash() const { return _freespinSplash.get(); }
    void removeFreeSpinSplash(); // the player has touched it

private:
    Ref<SlotsControls> makeControls() override;
    Ref<ReelSparkles> makeSparkles() override;
    void playFreeSpinSounds() override { playSound("fsTransition"); } // the music comes with the splash
    void showFreespinSplashScreen();
    Ref<display::DisplayObject> _freespinSplash;
};

}

namespace mediator {

class ZodizuVadodurezaduZizeraMediator : public FamilySlotsMediator {
public:
    view::ZodizuVadodurezaduZizeraView& view() const
    {
        return static_cast<view::ZodizuVadodurezaduZizeraView&>(FamilySlotsMediator::view());
    }
    void playCoinSpray(double amount, double totalBet) override { showWinCelebration(view(), amount, totalBet); }
    void displayBonusGame() override;

private:
    bool flashesAllFirst() const override { return false; }
    display::DisplayObject* freeSpinSplash() const override { return view().freespinSplash(); }
    void splashTouched() override { view().removeFreeSpinSplash(); }
};

}
