#pragma once
#include "slots/machine/MachinePart.h"

namespace model {
class AnnouncerModel;
}
namespace ui::controls {
class LocLabel;
}

namespace mediator {

// Effects for wins: words over the reels for long winning lines, and flames under the spin button after several wins in a row.
// Layouts may leave out either.
class Applause : public MachinePart {
public:
    explicit Applause(SlotMachineMediator&);

    // A win is big if it is worth at least `threshold` total bets. horn() returns the sound, which is louder for larger wins.
    static bool isBig(double amount, double totalBet, int32_t threshold)
    {
        return totalBet > 0 && amount / totalBet >= threshold;
    }
    static bool hasJackpotWin(const Answer&);
    static const char* horn(double amount, double bet, int32_t threshold);

    void won(); // counts a win for the flames; lost() ends the row. A big win at a template machine does neither
    void lost();
    enum Praise { Plain, Excellent, Outstanding };
    void show(Praise, const Answer&, double lineBet); // only if the spin pays more than twice the bet on all lines
    void showMessage(const Answer&, double lineBet); // calls show() if a winning line has four or more symbols

private:
    void setOnFire(bool);
    void light(ui::controls::LocLabel& message, bool isFull);

    std::vector<Value> _letterFilters; // the filters that the layout gives the words
    int _wins = 0; // in a row
    Inject<model::AnnouncerModel> _announcer;
};

}
