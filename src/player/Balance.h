#pragma once
#include "server/AnswerOrder.h"
#include "wiring/Signal.h"

namespace model {

// The player's balance in one currency, as the player sees it: the last amount that the server sent, minus winnings that a game
// hasn't shown yet (heldBack). A new player record in between therefore neither counts a win twice nor loses it.
//
// The server's amount may include a win or a gift already. So don't add it: either hold back the amount or ask for a new player
// record (IPlayerService::forceUpdatePlayerData). add() is for amounts that no answer contains.
class Balance {
public:
    explicit Balance(const char* signal, double start = 0)
        : changed(signal)
        , _amount(start)
    {
    }
    operator double() const { return _amount - _heldBack; }
    void set(double amount) { set(amount, _heldBack); } // the server's amount
    void set(double amount, double heldBack) { change(isLatest() ? amount : _amount, heldBack); }
    void holdBack(double amount) { change(_amount, amount); } // 0: the player has seen all winnings
    void spend(double amount) // call it when the request is sent: answers to earlier requests are then ignored
    {
        if (order)
            _saidBy = order->lastRequest;
        change(_amount - amount, _heldBack);
    }
    void add(double amount) { change(_amount + amount, _heldBack); }
    void setQuietly(double amount)
    {
        _amount = amount;
        _heldBack = 0;
    }

    BaseSignal changed;
    const service::AnswerOrder* order = nullptr; // the order of the server's answers; without it the latest answer counts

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
    double _saidBy = 0; // number of the request whose answer set the amount
};

}
