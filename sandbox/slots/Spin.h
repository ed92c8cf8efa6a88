#pragma once
#include "../Exchange.h"
#include "Hands.h"
#include "PickGame.h"
#include <variant>

namespace house {

// The game that a machine brings. The flower bed pays nothing yet: the player has to play it.
PickGame drawBonus(const SlotBook&, const Value& rules, const Stake&, Random&, const Value& wished = {});

// One spin from the window to its record, as the client plays it back. Money has not moved yet.
struct Spin {
    SpinKind kind;
    Window window; // as it was drawn or composed
    Stake stake;
    Marks marks = {}; // of its series: before the spin, and after it
    Shoe* shoe = nullptr; // where cards are dealt
    Board board = {};
    Deal deal = {};
    std::vector<Win> wins = {};
    Value outcomes = {};
    double payout = 0;
    int freeSpins = 0; // that it wins
    bool isMystery = false; // the player finds out what he has won
    double jackpot = 0; // that its line wins, instead of what it pays

    // A wish may name the prizes of a bonus game, or what lies in a gift.
    void judge(const SlotBook&, Random&, const Value& wish = {});
    Value record(const SlotBook&) const;

private:
    void judgeLines(const SlotBook&);
    void judgeHands(const SlotBook&, Random&);
};

// What the client plays for, if the machine and his purse allow it; else why not.
std::variant<Stake, std::string_view> readStake(const Fields&, const SlotBook&, int level, double chips);

// What lies in a mystery gift, in total bets; 0: free spins.
double drawGift(const SlotBook&, Random&);

}
