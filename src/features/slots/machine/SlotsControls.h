#pragma once
#include "display/Forward.h"
#include "texts/Translation.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace model {
class ZAZSlotsPlayerModel;
}
namespace ui::controls {
class AnimatedLabel;
class OdometerLabel;
}

namespace view {

class SlotMachineView;

// The meters of a machine and what stands around its reels. Layouts may leave out any of them, and have some twice.
class SlotsControls : public Scoped {
public:
    explicit SlotsControls(SlotMachineView&);

    // What the player has won.
    void setWinAmount(double);
    void pauseWinAmount(bool isPaused); // its way there
    void setTotalWinAmount(double); // of the spin
    void setLineWinAmount(double, int32_t multiplier = 1); // of the win that is shown
    void resetWins(); // and the balance to what it is
    void playWinVoiceDialog(const char* sound, int odds) const; // now and then

    // What he plays for, and has.
    void setBet(double lineBet, double lines);
    void showTotalBet(double lineBet, double lines); // of a spin that somebody else pays
    void showTotalBet() { showTotalBet(_lineBet, _lines); } // the player's own
    void setTotalChips(double, bool force = false); // counts up, and falls at once

    // Groups of controls. One that is shown already stays as it is.
    enum Group { Main, FreeSpins, SocialSpins };
    void show(Group);
    void hide(Group);
    bool isShown(Group which) const { return _groups[which].isShown; }
    void showFreeSpinPrompt();
    void hideFreeSpinPrompt();
    void setFreeSpinsRemaining(double);
    void setFreeSpinWinAmount(double);
    void setSocialSpinsRemaining(double);
    void showReelBlocker(bool isShown); // below the paytable
    bool progressiveEnabled = false; // the jackpot's banner makes way for free spins

    void doIntro(Callback<> complete);
    void finishIntro();
    void showHotdog(); // the notes that take turns

private:
    struct GroupState {
        const char *showing, *hiding;
        bool isShown = true;
    };
    template <class T> struct Twins : std::vector<T*> { // the same on a tablet and on a phone; layouts have one, both or none
        Twins(const SlotMachineView&, std::initializer_list<const char*> names);
    };
    using Odometers = Twins<ui::controls::OdometerLabel>;
    using Labels = Twins<ui::controls::AnimatedLabel>;
    static void count(const Odometers&, double);
    void showInfoMessage(const char* id, const char* text, double amount);
    void moveBanner(const char* animation);
    void move(const char* animation);

    SlotMachineView& _view;
    display::DisplayObject* _main = nullptr; // those of this screen; some layouts have none by that name
    GroupState _groups[3]{{"showControls", "hideControls"}, {"showFreeSpinControls", "hideFreeSpinControls"},
        {"showSocialSpinControls", "hideSocialSpinControls"}};
    Odometers _winAmount, _freeSpinsRemaining, _freeSpinWinAmount, _socialSpinsRemaining;
    Labels _totalWinAmount, _lineWinAmount;
    double _lineBet = 0, _lines = 0, _totalCredits = 0;
    int _hotdog = 0; // whose turn it is

    Inject<model::ZAZSlotsPlayerModel> _player;
};

}
