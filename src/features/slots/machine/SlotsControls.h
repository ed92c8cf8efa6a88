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

// The meters and other controls around the reels. A layout may leave out any of them, and have some twice. Hand-built machines
// derive from it to count in their own way.
class SlotsControls : public Scoped {
public:
    explicit SlotsControls(SlotMachineView&);

    // The amounts of the meters. While they count these are the targets, but a BangupOdometerLabel tells what it shows; 0
    // without such a meter.
    double winAmount() const { return shown(_winAmount); }
    double freeSpinWinAmount() const { return shown(_freeSpinWinAmount); }
    double freeSpinsRemaining() const { return shown(_freeSpinsRemaining); }
    double socialSpinsRemaining() const { return shown(_socialSpinsRemaining); }

    // Wins
    virtual void setWinAmount(double);
    void pauseWinAmount(bool isPaused); // pauses the counting
    void silenceWinAmount(); // from now on it counts without sounds
    Signal<>* payoutCompleted() const; // dispatched when the win has been counted; null if the layout doesn't show wins
    virtual void setTotalWinAmount(double); // of the whole spin
    virtual void setLineWinAmount(double, int32_t multiplier = 1); // of the line that is shown
    virtual void resetWins(); // also sets the balance meter to the current balance
    void playWinVoiceDialog(const char* sound, int odds) const; // plays the sound in one of `odds` calls, at random

    // Bet and balance
    virtual void setBet(double lineBet, double lines);
    void showTotalBet(double lineBet, double lines); // the bet with which free spins were won
    void showTotalBet() { showTotalBet(_lineBet, _lines); } // the player's current bet
    // Counts up to a higher balance unless `force` is set; a lower one is shown at once.
    virtual void setTotalChips(double, bool force = false);

    // Groups of controls. Showing a shown group or hiding a hidden one does nothing.
    enum Group { Main, FreeSpins, SocialSpins };
    virtual void show(Group);
    virtual void hide(Group);
    bool isShown(Group which) const { return _groups[which].isShown; }
    // Dispatched when the animation that shows or hides the controls has ended.
    Signal<> showControlsCompleteSignal, hideControlsCompleteSignal, showFreeSpinControlsCompleteSignal,
        hideFreeSpinControlsCompleteSignal, showFreeSpinPromptCompleteSignal, hideFreeSpinPromptCompleteSignal;
    // Colours the number of lines, and the word beside it, for the theme.
    void styleLineCount(const char* number, const std::string& sheet);
    void showFreeSpinPrompt();
    void hideFreeSpinPrompt();
    virtual void setFreeSpinsRemaining(double);
    virtual void setFreeSpinWinAmount(double);
    virtual void setSocialSpinsRemaining(double);
    void showReelBlocker(bool isShown); // the background of the paytable, instead of the main controls
    bool progressiveEnabled = false; // the machine has a jackpot banner; it is hidden during free spins

    virtual void doIntro(Callback<> complete);
    void finishIntro();
    void showHotdog(); // shows the layout's hints in turn
    void stopHotdogs();
    void showInfoMessage(const char* id, const char* text, const std::string& amount); // replaces a running message at once

protected:
    struct GroupState {
        const char *showing, *hiding;
        Signal<>*shown = nullptr, *hidden = nullptr;
        bool isShown = true;
    };
    // One control under several names, such as for tablets and for phones; a layout has one of them, several or none.
    template <class T> struct Twins : std::vector<T*> {
        Twins(const SlotMachineView&, std::initializer_list<const char*> names);
    };
    using Odometers = Twins<ui::controls::OdometerLabel>;
    using Counters = std::vector<ui::controls::OdometerLabel*>;
    static double shown(const Counters&);
    using Labels = Twins<ui::controls::AnimatedLabel>;

    SlotMachineView& _view;
    display::DisplayObject* _main = nullptr; // the main controls that this screen shows; null in some layouts
    GroupState _groups[3]{{"showControls", "hideControls", &showControlsCompleteSignal, &hideControlsCompleteSignal},
        {"showFreeSpinControls", "hideFreeSpinControls", &showFreeSpinControlsCompleteSignal,
            &hideFreeSpinControlsCompleteSignal},
        {"showSocialSpinControls", "hideSocialSpinControls"}};
    Odometers _winAmount, _freeSpinsRemaining, _freeSpinWinAmount, _socialSpinsRemaining;
    double _lineBet = 0, _lines = 0;

private:
    static void count(const Odometers&, double);
    void moveBanner(const std::string& animation);
    void move(const char* animation, Signal<>* complete);

    Labels _totalWinAmount, _lineWinAmount;
    double _totalCredits = 0;
    Group _hiddenBefore = Main; // the group that was hidden last, besides that of free spins
    int _hotdog = 0; // index of the next hint
    bool _isWinHeard = false; // its sound belongs to the total win, and ends with it

    Inject<model::ZAZSlotsPlayerModel> _player;
};

}
