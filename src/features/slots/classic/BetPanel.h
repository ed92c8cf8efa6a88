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

// What the player plays for, and with what he says so: buttons, keys and fingers. Controls of a tablet have their twins on a
// phone, and some themes call them in ways of their own; whatever the layout has is served.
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
    std::vector<std::vector<int32_t>> paylines() const { return _bet.paylines(); }

    bool canAffordSpin() const; // with the chips that are played for
    bool isOverLimit() const; // which the player has set himself
    void startTooBigButton(); // in a tournament it is all that he hears of it
    void killTooBigButton();

    void enable(bool); // the buttons that spin
    void onKeyUp(const display::KeyEvent&);

private:
    template <class F> void onButtons(std::initializer_list<const char*> names, F triggered, const char* hoverSound = nullptr);
    void enableSkipping(bool); // of what a spin has won
    void onSpinButton();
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
    SpinGate::Hold _reading; // of the paytable

    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::ISlotsService> _service;
    Inject<view::PopupManager> _popups;
    InjectOptional<model::IChatModel> _chat;
};

}
