#pragma once
#include "../Kept.h"

namespace house {

class Guest;
class Shelf;

// A player's prize wheel. It turns once a day, and once for each new level.
struct PrizeWheel {
    double last = kept("lastWheel", last); // when the prize of the daily wheel was last taken; 0: never
    int days = kept("wheelDays", days); // in a row on which it had turned before
    int lastLevel = kept("lastWheelLevel", lastLevel); // the last level whose wheel has been claimed
    bool turnsAtOnce = false; // otherwise from the second day on

    void taken(const Value& wheel, double now); // out of the inbox
};

double lastWheelTurn(const Guest&); // for the client, which lets the wheel turn on the second day after this time
Value turnWheel(Guest&, const Shelf&, double now, bool isForLevel); // puts the result into the inbox
double prizeOf(const Value& wheel, const Shelf&);

}
