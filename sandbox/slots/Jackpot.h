#pragma once
#include "../Kept.h"
#include "base/Random.h"
#include "base/Value.h"
#include <deque>

namespace house {

// The progressive jackpot of a machine. A part of every bet is added, and each chip bet has the same chance to win all of it, so
// the size of a bet makes no difference. Neighbours play for it too, by the server's clock and with their own random generator.
// Times in epoch milliseconds.
class Jackpot : public Kept {
public:
    static double chipsForEach(const Value& machine) // that are bet between two wins on average
    {
        return machine["progressiveChipsForEach"].numberOr(2'000'000);
    }

    Jackpot(const Value& machine, std::vector<Value> neighbours, double now, uint64_t seed);

    void comeBack(const Value& kept); // restores the stored state; neighbours have played meanwhile
    void playOn(double now); // does what the neighbours have done since the last call
    void bet(double chips);
    bool isHitBy(double chips, Random&) const; // draws one random number
    double amount() const { return amountAt(_now); }
    void pay(double amount, const Value& winner); // and starts again from the initial amount
    Value state() const; // as the client reads it

private:
    // neighboursBet is the share of chipsForEach that all neighbours together bet in a minute.
    static constexpr double minute = 60'000, neighboursBet = 0.012;
    double amountAt(double time) const;
    void beginAnew(double time);

    Value _machine;
    double _start, _share, _leastBet, _chipsForEach;
    std::vector<Value> _neighbours;
    Random _dice;
    double _now;
    double _since = kept("since", _since), _next = kept("next", _next); // when the pot started, and when a neighbour will win it
    double _put = kept("put", _put); // contributions of guests that are older than two minutes
    struct Bet {
        double time = 0, part = 0;
        auto parts() { return std::tie(time, part); }
    };
    std::deque<Bet> _bets = kept("bets", _bets);
    Value _winner = kept("winner", _winner);
    double _won = kept("won", _won), _wonAt = kept("wonAt", _wonAt);
};

}
