#pragma once
#include "slots/classic/SlotsWindow.h"
#include "slots/family/FamilyControls.h"
#include "slots/family/StagedSparkles.h"

namespace view {

class FamilyPayoutFrame;

// Base view of several hand-built machines ("the family") that look and sound alike: one bar with all counters, lights on reels
// that may still bring a feature, and free spins that begin with a touch. Themes describe their differences in Traits and
// override the rest.
class FamilySlotsView : public SlotsWindow {
public:
    FamilyControls& controls() const { return static_cast<FamilyControls&>(SlotsWindow::controls()); }
    void spin() override;
    void playFreeSpinTransitionInAnimation() override;
    void playFreeSpinTransitionOutAnimation() override;
    Ref<PayoutFrame> makePayoutFrame() override;
    // Plays the layout's clip for a symbol that changes, over this symbol. Null: the layout has none.
    Ref<display::DisplayObject> splat(const display::DisplayObject& target);

protected:
    friend class FamilyPayoutFrame;
    struct Traits {
        std::vector<const char*> atlases;
        StagedSparkles::Stage freeSpinLights = {}, bonusLights = {};
        int spinSounds = 7; // number of sounds, played in turn
        bool hasSpinTune = true; // they are phrases of music: none in free spins, or if the player has switched music off
        bool cutsLights = false; // clips the lights at the edges of the reels
        bool titlesWithPictures = false; // the payout frame shows the total of free spins with pictures as titles
    };
    FamilySlotsView(const SlotMachineSpec&, std::string layout, bool skipSplash, Traits);
    void registerResources(resources::ResourceBundle&) override;
    void layoutComplete() override;
    Ref<WinDisplay> makeWinDisplay() override;
    Ref<SlotsControls> makeControls() override;
    Ref<ReelSparkles> makeSparkles() override;

    virtual void playSpinSound();
    virtual sounds::BaseSoundManager::Name startSpinSound();
    virtual void playFreeSpinSounds(); // when a series begins
    virtual void payoutFrameHides() { play("freespinOutroEnd", "freespinOutroEnd"); }
    void playTheme(const std::string& music); // from the list of music or, if it isn't there, of sounds
    const Traits _traits;

private:
    int _spinSoundCount = 0;
};

}
