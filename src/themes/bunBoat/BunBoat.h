#pragma once
#include "slots/family/FamilySlotsMediator.h"

namespace view {

// A machine on a rocking boat, with nine reels of one symbol each.
class ZodizuVadodurezaduZizeraView : public FamilySlotsView {
public:
    ZodizuVadodurezaduZizeraView(const SlotMachineSpec&, bool skipSplash);
    void playFreeSpinTransitionInAnimation() override;
    Ref<PayoutFrame> makePayoutFrame() override;
    display::DisplayObject* freespinSplash() const { return _freespinSplash.get(); }
    void removeFreeSpinSplash(); // after the player's tap

private:
    Ref<SlotsControls> makeControls() override;
    Ref<ReelSparkles> makeSparkles() override;
    void playFreeSpinSounds() override { playSound("fsTransition"); } // the music starts with the splash screen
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
    void playCoinSpray(double amount, double totalBet) override
    {
        showWinCelebration(view(), amount, totalBet);
        view().playSound("coinSpray"); // also for small wins
    }
    void displayBonusGame() override;

private:
    bool flashesAllFirst() const override { return false; }
    display::DisplayObject* freeSpinSplash() const override { return view().freespinSplash(); }
    void splashTouched() override { view().removeFreeSpinSplash(); }
};

}
