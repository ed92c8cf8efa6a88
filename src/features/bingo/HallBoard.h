#pragma once
#include "bingo/HallPart.h"

namespace mediator {

// The public part of the hall: the called balls, and the players who have a bingo.
class HallBoard : public HallPart {
public:
    using HallPart::HallPart;
    void showBalls(bool isCalled); // isCalled: animate and announce the newest ball
    void showBingo(); // the newest one
    void showBingosLeft();
    void showPurchase();
    void clearBingos(); // those of the last round
    void reset();

private:
    void place(size_t bingo, int slot);

    Call _call; // of the newest ball
};

}
