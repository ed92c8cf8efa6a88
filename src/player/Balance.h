#pragma once
#include "server/AnswerOrder.h"
#include "wiring/Signal.h"

namespace model {

// What the player has of one currency, as he sees it: double(player->chips). It is what the house has said last, less what a game
// has won for him and not shown yet. So whatever else renews the record meanwhile, no win counts twice and none is lost.
//
// There is no way to add to it, since the house's word may hold already what one would add. Who has won or got something either
// holds it back, or asks for the record anew (IPlayerService::forceUpdatePlayerData).
class Balance {
public:
    explicit Balance(const char* signal, double start = 0)
        : changed(signal)
        , _amount(start)
    {
    }
    operator double() const { return _amount - _heldBack; }
    void set(double amount) { set(amount, _heldBack); } // what the house says
    void set(double amount, double heldBack) { change(isLatest() ? amount : _amount, heldBack); }
    void holdBack(double amount) { change(_amount, amount); } // 0: the player has seen all
    void spend(double amount) // the house has been asked to take it: answers to what was asked earlier don't count any more
    {
        if (order)
            _saidBy = order->lastRequest;
        change(_amount - amount, _heldBack);
    }
    void setQuietly(double amount)
    {
        _amount = amount;
        _heldBack = 0;
    }

    BaseSignal changed;
    const service::AnswerOrder* order = nullptr; // of what the house says; without one the last word counts

private:
    void change(double amount, double heldBack)
    {
        const double before = *this;
        _amount = amount;
        _heldBack = heldBack;
        if (const double now = *this; now != before)
            changed.dispatch(now);
    }
    bool isLatest()
    {
        if (!order || !order->answering)
            return true;
        if (*order->answering < _saidBy)
            return false;
        _saidBy = *order->answering;
        return true;
    }

    double _amount, _heldBack = 0;
    double _saidBy = 0; // the answer to which request
};

}
