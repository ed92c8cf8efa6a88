#pragma once
#include "poker/table/PokerTableView.h"

namespace view {

// The chips on the table: the bets of all seats, and the pots.
class PokerPots : public Scoped {
public:
    explicit PokerPots(PokerTableView& table)
        : _table(table)
    {
    }

    void buildChipStack(double amount, display::Container* parent, const display::DisplayObject* marker);

    void setBet(int seat, double bet);
    void clearBets();
    void forget(int seat) { _bets.erase(seat); } // when the player has left
    void collect(int pot, double total, Callback<> collected);

    int count() const;
    void update(int pot, double total);
    void pay(int pot, const Dictionary<int32_t, double>& payouts); // the chips slide to their seats
    void clear();

private:
    display::Container* pots() const;
    display::DisplayObject* potAt(int number) const;
    display::DisplayObject* chipsAt(int number) const; // of a pot: where bets fly to, and payouts come from
    void showFirstPot(); // the sum of all bets, shown until the flop

    PokerTableView& _table;
    std::map<int, double> _bets; // by seat
};

}
