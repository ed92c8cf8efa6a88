#pragma once
#include "../Kept.h"
#include "base/Random.h"
#include <string>
#include <vector>

namespace house {

class Shelf;

// What one player drinks: two glasses stand before him, others wait for their turn. Each sip belongs to a spin and may win.
class Drinks {
public:
    static constexpr size_t atOnce = 2;

    void add(const Value& spec, const Value& giver = {}); // none: he bought it himself
    Value active() const; // as the client's drinks
    Value inventory() const; // all of them

    struct Sip {
        Value drink, grants; // as it stands now; none when it has won nothing
    };
    std::vector<Sip> sip(const Shelf&, Random&);
    std::vector<Value> takeEmpty(); // before the next spin, so that the last sip is seen

    std::vector<Value> glasses = kept("drinks", glasses);

private:
    size_t numActive() const { return std::min(atOnce, glasses.size()); }
};

// What has happened at a seat, for the others at the machine.
namespace drinkNews {

Value triggered(const Drinks::Sip&);
Value ended(const Value& drink);
Value set(const Drinks&);

}

}
