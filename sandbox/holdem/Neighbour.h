#pragma once
#include "Hand.h"
#include <string_view>

// How the neighbours play: by their cards, their temper, and how the evening has gone for them.
namespace house::holdem {

struct Temper {
    std::string_view name;
    double loose, bold; // added to what their cards seem worth; how often they bluff
};
const Temper& temperOf(std::string_view name); // the steady one for an unknown name

struct Decision {
    double amount = 0; // the whole bet of this round; at most what is to match: check or call
    bool folds = false;
    double seconds = 1; // that it takes
};

// For the one whose turn it is. "usualStack" is what one has at this table; who has more grows careless.
Decision decide(const Hand&, const Temper&, double bigBlind, double usualStack, Random&);

}
