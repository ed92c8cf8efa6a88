#pragma once
#include "slots/machine/MachinePart.h"

namespace model {
class AnnouncerModel;
}
namespace ui::controls {
class LocLabel;
}

namespace mediator {

// What wins bring besides money: words over the reels for long lines, and flames under the spin button for several wins one after
// the other. Layouts may leave out either.
class Applause : public MachinePart {
public:
    explicit Applause(SlotMachineMediator&);

    // A win is big when it is worth so many total bets. The horn grows with it.
    static bool isBig(double amount, double totalBet, int32_t threshold)
    {
        return totalBet > 0 && amount / totalBet >= threshold;
    }
    static bool hasJackpotWin(const Answer&);
    static const char* horn(double amount, double bet, int32_t threshold);

    void won(); // once more
    void lost();
    enum Praise { Plain, Excellent, Outstanding };
    void show(Praise, const Answer&, double lineBet); // for what pays more than twice the full bet
    void showMessage(const Answer&, double lineBet); // the same for four or more in a row

private:
    void setOnFire(bool);
    void light(ui::controls::LocLabel& message, bool isFull);

    std::vector<Value> _letterFilters; // of the layout
    int _wins = 0; // one after the other
    Inject<model::AnnouncerModel> _announcer;
};

}
