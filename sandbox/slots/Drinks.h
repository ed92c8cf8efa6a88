#pragma once
#include "../Kept.h"
#include "base/Random.h"
#include <string>
#include <vector>

namespace house {

class Shelf;

// The drinks of one player. Two are active, others wait. Each bet takes a sip of the active ones, and a sip may win
// something.
class Drinks {
public:
    static constexpr size_t atOnce = 2;

    void add(const Value& spec, const Value& giver = {}); // without a giver, the player has bought it
    Value active() const; // as the client reads drinks
    Value inventory() const; // all drinks

    struct Sip {
        Value drink, grants; // the drink after this sip; what the sip has won, or undefined
    };
    std::vector<Sip> sip(const Shelf&, Random&);
    std::vector<Value> takeEmpty(); // call it before the next spin, so that the client can still show the last sip

    std::vector<Value> glasses = kept("drinks", glasses);

private:
    size_t numActive() const { return std::min(atOnce, glasses.size()); }
};

// Actions for all players at the machine.
namespace drinkNews {

Value triggered(const Drinks::Sip&);
Value ended(const Value& drink);
Value set(const Drinks&);

}

}
