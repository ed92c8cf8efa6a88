#pragma once
#include "../Exchange.h"
#include "Hands.h"
#include "PickGame.h"
#include <variant>

namespace house {

// Draws the bonus game of a machine. The flower bed pays nothing yet, because the player still has to play it.
PickGame drawBonus(const SlotBook&, const Value& rules, const Stake&, Random&, const Value& wished = {});

// One spin, from the window to the client's record. It doesn't change the guest's chips.
struct Spin {
    SpinKind kind;
    Window window; // as drawn or composed, before special rules
    Stake stake;
    Marks marks = {}; // of the series of free spins; judge() updates them
    Shoe* shoe = nullptr; // only for machines that deal cards
    Board board = {};
    Deal deal = {};
    std::vector<Win> wins = {};
    Value outcomes = {};
    double payout = 0;
    int freeSpins = 0; // that it wins
    bool isMystery = false; // the client first shows a gift that the player opens
    double jackpot = 0; // paid instead of the winning line; 0: none

    // A wish may set the prizes of a bonus game, or the content of a gift.
    void judge(const SlotBook&, Random&, const Value& wish = {});
    Value record(const SlotBook&) const;

private:
    void judgeLines(const SlotBook&);
    void judgeHands(const SlotBook&, Random&);
};

// The bet in the request if the machine and the guest's chips allow it, otherwise the reason for the refusal.
std::variant<Stake, std::string_view> readStake(const Fields&, const SlotBook&, int level, double chips);

// The prize in a mystery gift, in total bets; 0: free spins.
double drawGift(const SlotBook&, Random&);

}
