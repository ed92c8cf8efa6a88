#pragma once
#include <array>
#include <cstddef>
#include <cstdint>

namespace house {

enum class SpinKind : uint8_t { Bet, Free, Social };

// The symbols in view, row by row from the top, as indices in the machine's list.
struct Window {
    static constexpr size_t mostCells = 20, mostReels = 9;
    std::array<uint8_t, mostCells> cells{};
    std::array<uint8_t, mostReels> stops{}; // the place of each reel's top row on its strip
    bool isDrawn = true; // false: composed, so the symbols above and below are unknown
    bool isSpecial = false; // the machine changes some of its symbols, see Quirks
};

}
