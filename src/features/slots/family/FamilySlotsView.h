#pragma once
#include "slots/classic/SlotsWindow.h"
#include "slots/family/FamilyControls.h"
#include "slots/family/StagedSparkles.h"

namespace view {

class FamilyPayoutFrame;

// Several machines built by hand look and sound alike: one bar with its counters, lights on the reels that may bring something,
// and free spins that begin with a touch on a splash. A theme says what is its own in the traits, and derives for the rest.
class FamilySlotsView : public SlotsWindow {
public:
    FamilyControls& controls() const { return static_cast<FamilyControls&>(SlotsWindow::controls()); }
    void spin() override;
    void stopSpinSound();
    void playFreeSpinTransitionInAnimation() override;
    void playFreeSpinTransitionOutAnimation() override;
    Ref<PayoutFrame> makePayoutFrame() override;

protected:
    friend class FamilyPayoutFrame;
    struct Traits {
        std::vector<const char*> atlases;
        StagedSparkles::Stage freeSpinLights = {}, bonusLights = {};
        int spinSounds = 7; // that take turns
        bool stopsSpinSound = true; // before the next one
        bool cutsLights = false; // at the edges of the reels
        bool isHeardInFreeSpins = false;
        bool titlesWithPictures = false; // over what free spins have brought
    };
    FamilySlotsView(const SlotMachineSpec&, std::string layout, bool skipSplash, Traits);
    void registerResources(resources::ResourceBundle&) override;
    void layoutComplete() override;
    Ref<WinDisplay> makeWinDisplay() override;
    Ref<SlotsControls> makeControls() override;
    Ref<ReelSparkles> makeSparkles() override;

    virtual void playSpinSound();
    virtual void playFreeSpinSounds(); // as they begin
    virtual void payoutFrameHides() { }
    void playTheme(const std::string& music); // from either list
    const Traits _traits;

private:
    int _spinSoundCount = 0;
    sounds::BaseSoundManager::Name _spinSound;
};

}
