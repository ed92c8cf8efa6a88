#pragma once
#include "slots/classic/SlotsWindowMediator.h"

// The machine with the ships. Free spins are played at night, with another symbol set.

namespace view {

class ZazorevoViZevUdedoView : public SlotsWindow {
public:
    ZazorevoViZevUdedoView(const SlotMachineSpec&, bool skipSplash);

private:
    void registerResources(resources::ResourceBundle&) override;
    void layoutComplete() override;
    void freeSpinTransitionInAnimationComplete() override;
    void freeSpinTransitionOutAnimationComplete() override;
};

}

namespace mediator {

class ZazorevoViZevUdedoMediator : public SlotsWindowMediator {
    void spin() override;
    bool canPlaySpinSound() const override;
    void onFreeSpinsButtonClicked() override;
    void freeSpinTransitionOutComplete() override;
    void displayBonusGameStartTransition() override;
    void displayBonusGame() override;
    void displayBonusGameEndTransition() override;
    void onBonusGameBroken() override { view().localSoundManager()->stopMusic(); }

    bool _isMusicOff = true; // the machine's own music is off; the next paid spin starts it
};

}
