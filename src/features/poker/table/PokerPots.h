#pragma once
#include "poker/table/PokerTableView.h"

namespace view {

// The chips on the felt: what each seat has bet, and the pots.
class PokerPots : public Scoped {
public:
    explicit PokerPots(PokerTableView& table)
        : _table(table)
    {
    }

    void buildChipStack(double amount, display::Container* parent, const display::DisplayObject* marker);

    void setBet(int seat, double bet);
    void clearBets();
    void forget(int seat) { _bets.erase(seat); } // he has gone
    void collect(int pot, double total, Callback<> collected);

    int count() const;
    void update(int pot, double total);
    void pay(int pot, const Dictionary<int32_t, double>& payouts); // by seat: its chips slide to them
    void clear();

private:
    display::Container* pots() const;
    display::DisplayObject* potAt(int number) const;
    void showFirstPot(); // before the flop

    PokerTableView& _table;
    std::map<int, double> _bets; // by seat
};

}
