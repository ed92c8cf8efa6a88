#pragma once
#include "display/Forward.h"
#include "texts/Translation.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"

namespace model {
class ZAZSlotsPlayerModel;
}
namespace ui::controls {
class AnimatedLabel;
class OdometerLabel;
}

namespace view {

class SlotMachineView;

// The meters of a machine and what stands around its reels. Layouts may leave out any of them, and have some twice. Machines
// built by hand derive from it where they count in a way of their own.
class SlotsControls : public Scoped {
public:
    explicit SlotsControls(SlotMachineView&);

    // What the player has won.
    virtual void setWinAmount(double);
    void pauseWinAmount(bool isPaused); // its way there
    virtual void setTotalWinAmount(double); // of the spin
    virtual void setLineWinAmount(double, int32_t multiplier = 1); // of the win that is shown
    virtual void resetWins(); // and the balance to what it is
    void playWinVoiceDialog(const char* sound, int odds) const; // now and then

    // What he plays for, and has.
    virtual void setBet(double lineBet, double lines);
    void showTotalBet(double lineBet, double lines); // of a spin that somebody else pays
    void showTotalBet() { showTotalBet(_lineBet, _lines); } // the player's own
    virtual void setTotalChips(double, bool force = false); // counts up, and falls at once

    // Groups of controls. One that is shown already stays as it is.
    enum Group { Main, FreeSpins, SocialSpins };
    virtual void show(Group);
    virtual void hide(Group);
    bool isShown(Group which) const { return _groups[which].isShown; }
    // They are there, or gone: the layout has moved them.
    Signal<> showControlsCompleteSignal, hideControlsCompleteSignal, showFreeSpinControlsCompleteSignal,
        hideFreeSpinControlsCompleteSignal, showFreeSpinPromptCompleteSignal, hideFreeSpinPromptCompleteSignal;
    void showFreeSpinPrompt();
    void hideFreeSpinPrompt();
    virtual void setFreeSpinsRemaining(double);
    virtual void setFreeSpinWinAmount(double);
    virtual void setSocialSpinsRemaining(double);
    void showReelBlocker(bool isShown); // below the paytable
    bool progressiveEnabled = false; // the jackpot's banner makes way for free spins

    virtual void doIntro(Callback<> complete);
    void finishIntro();
    virtual void showHotdog(); // the notes that take turns

protected:
    struct GroupState {
        const char *showing, *hiding;
        Signal<>*shown = nullptr, *hidden = nullptr;
        bool isShown = true;
    };
    template <class T> struct Twins : std::vector<T*> { // the same on a tablet and on a phone; layouts have one, both or none
        Twins(const SlotMachineView&, std::initializer_list<const char*> names);
    };
    using Odometers = Twins<ui::controls::OdometerLabel>;
    using Labels = Twins<ui::controls::AnimatedLabel>;
    void showInfoMessage(const char* id, const char* text, const std::string& amount); // the next one takes its place at once

    SlotMachineView& _view;
    display::DisplayObject* _main = nullptr; // those of this screen; some layouts have none by that name
    GroupState _groups[3]{{"showControls", "hideControls", &showControlsCompleteSignal, &hideControlsCompleteSignal},
        {"showFreeSpinControls", "hideFreeSpinControls", &showFreeSpinControlsCompleteSignal,
            &hideFreeSpinControlsCompleteSignal},
        {"showSocialSpinControls", "hideSocialSpinControls"}};
    Odometers _winAmount, _freeSpinsRemaining, _freeSpinWinAmount, _socialSpinsRemaining;
    double _lineBet = 0, _lines = 0;
    int _hotdog = 0; // whose turn it is

private:
    static void count(const Odometers&, double);
    void moveBanner(bool isShown);
    void move(const char* animation, Signal<>* complete);

    Labels _totalWinAmount, _lineWinAmount;
    double _totalCredits = 0;

    Inject<model::ZAZSlotsPlayerModel> _player;
};

}
