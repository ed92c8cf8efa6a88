#pragma once
#include "slots/classic/ClassicPart.h"

namespace mediator {

// What the player plays for, and with what he says so: buttons, keys and fingers.
class BetPanel : public ClassicPart {
public:
    explicit BetPanel(SlotsWindowMediator&);
    void setUp() override;

    double lineBet() const;
    int lines() const;
    double totalBet() const { return lineBet() * lines() * spec().betMultiplier; }
    std::vector<std::vector<int32_t>> paylines() const; // those that are played

    void enable(bool); // the buttons that spin
    void onKeyUp(const display::KeyEvent&);

private:
    void onSpinButton();

    Inject<model::ZAZSlotsPlayerModel> _player;
};

}
