#pragma once
#include "slots/AutoSpinPicker.h"
#include "slots/machine/LineBets.h"
#include "slots/template/TemplatePart.h"

namespace signals {
struct ResponsibleGamingDisplaySignal;
struct StartAutoSpinSignal;
}
namespace model {
class ExperimentModel;
}

namespace mediator {

// The player's bet and the controls around it: bet and spin buttons, automatic spins, paytable.
class SlotsBets : public TemplatePart {
public:
    explicit SlotsBets(SlotsTemplateMediator&);
    void setUp() override;
    void spinBegins(SpinKind) override { _bet.killTooBigButton(); }

    double lineBet() const { return _bet.value(); }
    int lines() const { return _bet.lines(); }
    double totalBet() const { return lineBet() * lines(); }
    double leastBet() const { return _bet.least(); }
    std::vector<std::vector<int32_t>> paylines() const { return _bet.paylines(); }

    void changeLineBet(); // after the highest bet follows the lowest
    void raiseBet();
    void lowerBet();
    void setMaxBet();
    void setBetAmount(int32_t lineBet); // ignored unless it is one of the allowed bets
    void lowerToBalance(); // first the bet, then the number of lines

    void enableSpin();
    void showSpinText();
    void showStopText();
    void enableBetSpinControls();
    void disableBetSpinControls();
    void enableSkipping(const char* button, bool isEnabled); // ends the display of a win
    void showGameControls();
    void hideGameControls();

    // Automatic spins. A long press on the spin button starts them without a limit; the button beside it offers numbers of spins.
    void offerAutoSpin(); // while the current state lasts
    void toggleAutoSpinPicker();
    bool isAutoSpinning() const { return _isAutoSpinning; }
    bool spinsAgain() const { return _isAutoSpinning && _autoSpinsLeft != 0; } // by itself, as soon as this spin is over
    void killAutoSpin(); // a running spin isn't interrupted
    void stopAutoSpinByHand();

    bool checkBustOut(); // true if the bust-out dialog opens
    void checkBustOutSoon(); // after a delay in which the player sees the win
    void showBetLimit();
    void tellWhatIsLeft() const { _bet.tellWhatIsLeft(); }

private:
    void chooseFirstBet();
    void tellBet();
    void startAutoSpins(int count);
    void continueAutoSpins();
    void showPaytable();

    LineBets _bet;
    int _autoSpinsLeft = 0; // -1: until the player stops them
    const Ref<AutoSpinPicker> _picker = make<AutoSpinPicker>();
    bool _isAutoSpinning = false, _areGameControlsShown = true;

    Inject<model::ExperimentModel> _experiments;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<sounds::ISoundManager> _commonSounds;
    Inject<view::PopupManager> _popups;
    InjectOptional<signals::ResponsibleGamingDisplaySignal> _betLimit;
    Inject<signals::StartAutoSpinSignal> _startAutoSpins{"StartAutoSpinSignal"};
    Inject<BaseSignal> _tournamentStarted{"TournamentStartedSignal"};
};

}
