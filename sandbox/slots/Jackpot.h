#pragma once
#include "../Kept.h"
#include "base/Random.h"
#include "base/Value.h"
#include <deque>

namespace house {

// The pot of a machine. A part of every bet goes into it, and each chip that is bet, by anybody, may win it all: so it is fair at
// every bet. Neighbours play for it by the house's clock, on dice of their own. Times in epoch milliseconds.
class Jackpot : public Kept {
public:
    static double chipsForEach(const Value& machine) // that are bet between two wins, on the average
    {
        return machine["progressiveChipsForEach"].numberOr(2'000'000);
    }

    Jackpot(const Value& machine, std::vector<Value> neighbours, double now, uint64_t seed);

    void comeBack(const Value& kept); // as it stood when the house closed; the neighbours have played on
    void playOn(double now); // what the neighbours have done since
    void bet(double chips);
    bool isHitBy(double chips, Random&) const; // with one number of the dice
    double amount() const { return amountAt(_now); }
    void pay(double amount, const Value& winner); // and it begins anew
    Value state() const; // as the client takes it

private:
    static constexpr double minute = 60'000, neighboursBet = 0.012; // of chipsForEach in a minute, all together
    double amountAt(double time) const;
    void beginAnew(double time);

    Value _machine;
    double _start, _share, _leastBet, _chipsForEach;
    std::vector<Value> _neighbours;
    Random _dice;
    double _now;
    double _since = kept("since", _since), _next = kept("next", _next); // when the pot grows, and when a neighbour will win it
    double _put = kept("put", _put); // by guests, longer ago than anybody asks for
    struct Bet {
        double time = 0, part = 0;
        auto parts() { return std::tie(time, part); }
    };
    std::deque<Bet> _bets = kept("bets", _bets);
    Value _winner = kept("winner", _winner);
    double _won = kept("won", _won), _wonAt = kept("wonAt", _wonAt);
};

}
