#pragma once
#include "wiring/Signal.h"
#include <algorithm>

namespace model {

// What the player has of one currency, as he sees it: double(player->chips). It is what the house has said last, less what a game
// has won for him and not shown yet. So whatever else renews the record meanwhile, no win counts twice and none is lost.
// Listeners of `changed` show the number that comes with it, since machines tell it less the wager before the server has
// answered.
class Balance {
public:
    explicit Balance(const char* signal, double start = 0)
        : changed(signal)
        , _amount(start)
    {
    }
    operator double() const { return _amount - _heldBack; }
    void set(double amount) { set(amount, _heldBack); } // what the house says
    void set(double amount, double heldBack)
    {
        const double before = *this;
        _amount = amount;
        _heldBack = heldBack;
        if (const double now = *this; now != before)
            changed.dispatch(now);
    }
    void add(double amount) { set(_amount + amount); }
    void holdBack(double amount) { set(_amount, amount); } // 0: the player has seen all
    void show(double amount) { holdBack(std::max(0., _heldBack - amount)); } // some of it
    void setQuietly(double amount)
    {
        _amount = amount;
        _heldBack = 0;
    }

    BaseSignal changed;

private:
    double _amount, _heldBack = 0;
};

}
