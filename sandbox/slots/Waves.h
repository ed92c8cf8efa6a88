#pragma once
#include "PickGame.h"
#include <array>

namespace house {

// Rows of enemies come nearer, and each crate holds something that sends some of them away.
struct Siege {
    const char* type; // of its record
    int rounds, crates;
    std::array<int, 4> odds; // of the weapons, in 20
    int twice; // in 20 send double
    double bet, worth; // on which it pays, and for each who leaves
    double victory = 0; // more for whoever holds out
};

// Wished weapons come first; or the whole game ends as wished: "VICTORY", "OVERRUN".
PickGame drawWaves(const Siege&, Random&, const Value& wished = {});

}
