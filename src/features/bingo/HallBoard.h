#pragma once
#include "bingo/HallPart.h"

namespace mediator {

// What everybody sees in the hall: the balls that were called, and who has a bingo.
class HallBoard : public HallPart {
public:
    using HallPart::HallPart;
    void showBalls(bool isCalled); // else they were called before
    void showBingo(); // the newest
    void showBingosLeft();
    void showPurchase();
    void clearBingos(); // of the last round
    void reset();

private:
    void place(size_t bingo, int slot);
};

}
