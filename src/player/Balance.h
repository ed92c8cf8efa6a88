#pragma once
#include "wiring/Signal.h"

namespace model {

// What the player has of one currency: double(player->chips), player->chips.set(500). Listeners of `changed` show the number that
// comes with it, since machines tell it less the wager before the server has answered.
class Balance {
public:
    explicit Balance(const char* signal, double start = 0)
        : changed(signal)
        , _amount(start)
    {
    }
    operator double() const { return _amount; }
    void set(double amount)
    {
        if (amount == _amount)
            return;
        _amount = amount;
        changed.dispatch(amount);
    }
    void setQuietly(double amount) { _amount = amount; }

    BaseSignal changed;

private:
    double _amount;
};

}
