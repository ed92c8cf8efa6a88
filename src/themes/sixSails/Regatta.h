#pragma once
#include "slots/classic/OwnMusicMediator.h"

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

class ZazorevoViZevUdedoMediator : public OwnMusicMediator {
    void onFreeSpinsButtonClicked() override;
    void displayBonusGameStartTransition() override;
    void displayBonusGame() override;
    void displayBonusGameEndTransition() override;
    void onBonusGameBroken() override { view().localSoundManager()->stopMusic(); }
};

}
