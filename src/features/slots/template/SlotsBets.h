#pragma once
#include "slots/AutoSpinPicker.h"
#include "slots/machine/LineBets.h"
#include "slots/template/TemplatePart.h"

namespace signals {
struct DisplayMessagePopupSignal;
struct ResponsibleGamingDisplaySignal;
struct StartAutoSpinSignal;
}
namespace model {
class ExperimentModel;
}

namespace mediator {

// What the player plays for, and how: his bet, the buttons around it, spins that follow by themselves, the table of pays.
class SlotsBets : public TemplatePart {
public:
    explicit SlotsBets(SlotsTemplateMediator&);
    void setUp() override;

    double lineBet() const { return _bet.value(); }
    int lines() const { return _bet.lines(); }
    double totalBet() const { return lineBet() * lines(); }
    double leastBet() const { return _bet.least(); }
    std::vector<std::vector<int32_t>> paylines() const { return _bet.paylines(); }

    void changeLineBet(); // to the next one, and from the last to the first
    void raiseBet();
    void lowerBet();
    void setMaxBet();

    void enableSpin();
    void showSpinText();
    void showStopText();
    void enableBetSpinControls();
    void disableBetSpinControls();
    void showGameControls();
    void hideGameControls();

    // Auto-spin: held down, the spin button goes on by itself. The button beside it asks how often.
    void offerAutoSpin(); // in the present state
    void toggleAutoSpinPicker();
    bool isAutoSpinning() const { return _isAutoSpinning; }
    void killAutoSpin(); // a spin that is under way comes to its end
    void stopAutoSpinByHand();

    bool checkBustOut(); // true when he is told now
    void checkBustOutSoon(); // when the player has seen what he won
    void showBetLimit();
    void tellWhatIsLeft(); // to who can't pay his bet in a race

private:
    void chooseFirstBet();
    void tellBet();
    void startAutoSpins(int count);
    void continueAutoSpins();
    void showPaytable();

    LineBets _bet;
    int _autoSpinsLeft = 0; // less than 0: until the player stops them
    const Ref<AutoSpinPicker> _picker = make<AutoSpinPicker>();
    bool _isAutoSpinning = false, _areGameControlsShown = true;

    Inject<model::ExperimentModel> _experiments;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<sounds::ISoundManager> _commonSounds;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<view::PopupManager> _popups;
    InjectOptional<signals::ResponsibleGamingDisplaySignal> _betLimit;
    Inject<signals::StartAutoSpinSignal> _startAutoSpins{"StartAutoSpinSignal"};
};

}
