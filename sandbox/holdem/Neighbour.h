#pragma once
#include "Hand.h"
#include <string_view>

// How neighbours decide: by their cards, their temper, and whether they are winning or losing.
namespace house::holdem {

struct Temper {
    std::string_view name;
    double loose, bold; // added to the estimated strength of their cards; how often they bluff
};
const Temper& temperOf(std::string_view name); // the first one for an unknown name

struct Decision {
    double amount = 0; // the whole bet of this round; no more than the bet to match means check or call
    bool folds = false;
    double seconds = 1; // that the neighbour takes to decide
};

// Decides for the player whose turn it is. Players with much more than `usualStack` play more loosely.
Decision decide(const Hand&, const Temper&, double bigBlind, double usualStack, Random&);

}
