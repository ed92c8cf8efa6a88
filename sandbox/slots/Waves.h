#pragma once
#include "PickGame.h"
#include <array>

namespace house {

// A bonus game: rows of enemies come nearer, and each crate contains a weapon that removes some of them.
struct Siege {
    const char* type; // of the client's record
    int rounds, crates;
    std::array<int, 4> odds; // of each weapon, in 20
    int twice; // in 20 weapons count double
    double bet, worth; // the bet in the record, and the prize for each enemy removed
    double victory = 0; // added if the player isn't overrun
};

// Wished are the first weapons, or the end of the game: "VICTORY" or "OVERRUN".
PickGame drawWaves(const Siege&, Random&, const Value& wished = {});

}
