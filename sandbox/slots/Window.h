#pragma once
#include <array>
#include <cstddef>
#include <cstdint>

namespace house {

enum class SpinKind : uint8_t { Bet, Free, Social };

// What stops in view, row by row from the top. Symbols are numbers here: their places in the machine's list.
struct Window {
    static constexpr size_t mostCells = 20, mostReels = 9;
    std::array<uint8_t, mostCells> cells{};
    std::array<uint8_t, mostReels> stops{}; // where on its strip each reel's top row is
    bool isDrawn = true; // else it was composed, and no strip tells what stands around it
    bool isSpecial = false; // the machine turns some of its symbols
};

}
