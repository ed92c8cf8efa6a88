#pragma once
#include "slots/classic/ClassicPart.h"
#include "slots/machine/LineBets.h"

namespace model {
class IChatModel;
}
namespace view {
class PopupManager;
}

namespace mediator {

// The player's bet, and the buttons, keys and gestures for bets and spins. Their names differ between tablets and phones and
// between some themes; every control that the layout has is used.
class BetPanel : public ClassicPart {
public:
    explicit BetPanel(SlotsWindowMediator&);
    void setUp() override;
    void spinBegins(SpinKind) override { enableSkipping(false); }
    void winShows(const Answer&, const WhatFollows&) override { enableSkipping(true); }

    int32_t lineBet() const { return _bet.value(); }
    int lines() const { return _bet.lines(); }
    double totalBet() const { return double(lineBet()) * lines() * spec().betMultiplier; }
    double leastBet() const { return _bet.least(); }
    void show() const { _bet.show(); }
    std::vector<std::vector<int32_t>> paylines() const { return _bet.paylines(); }

    bool canAffordSpin() const; // with the chips of the tournament, if it is one
    bool isOverLimit() const; // the player has set a limit; it applies to the bet without the spec's betMultiplier
    void tellWhatIsLeft() const { _bet.tellWhatIsLeft(); }
    void killTooBigButton() { _bet.killTooBigButton(); }

    bool isReading() const { return bool(_reading); } // the paytable is open
    void enable(bool); // the spin buttons
    void onKeyUp(const display::KeyEvent&);

private:
    template <class F> void onButtons(std::initializer_list<const char*> names, F triggered, const char* hoverSound = nullptr);
    void enableSkipping(bool); // of the display of a win
    void onSpinButton();
    void skip();
    void onMaxSpinButton();
    void onSpacebar();
    void onSwipe(int fingers);
    bool hearsSpinKeys() const;
    void onPaytableButton();

    void changed();
    void onChangeLineBet();
    void changeLines(int by);
    void onPlusLines();
    void onTooBigButton();

    LineBets _bet;
    bool _isEnabled = true;
    SpinGate::Hold _reading;
    double _stoppedByHand = -10; // when the player last ended automatic spins, or skipped a win, in seconds

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<view::PopupManager> _popups;
    Inject<BaseSignal> _tournamentStarted{"TournamentStartedSignal"};
    InjectOptional<model::IChatModel> _chat;
};

}
