#pragma once
#include "Window.h"
#include "base/Value.h"
#include <tuple>
#include <vector>

namespace house {

class SlotBook;

// The special rules of a machine, from "house" in its spec, which clients don't get.
struct Quirks {
    Quirks() = default;
    Quirks(const Value& house, const SlotBook&); // throws DataError for an unknown rule

    // "special": {"bet": 80, "free": 20, "reels": 3, "turns": {"General": "Asleep", ...}, "tells": {...}}: one spin in 80 (free
    // spins: in 20) shows some of these symbols on at least three reels, and each turns into the other one.
    std::array<int, 3> specialOdds{}; // by kind of spin; 0: never
    int specialReels = 0;
    std::vector<uint8_t> turns; // by symbol: what it turns into
    bool isTurning(int symbol) const { return turns[size_t(symbol)] != symbol; }
    Value told; // the outcome that announces it to the client
    bool tellsDrawn = false; // the client also gets the window before the change

    bool grows = false; // "grow": a wild covers four cells
    bool holds = false; // "hold": wilds stay in place during free spins
    std::vector<double> times; // "times": multiplies all wins, by the number of wilds in view
    double freeTimes = 1; // "freeTimes": multiplies the wins of free spins
    double doubles = 1; // "doubles": multiplies the win of a line for each wild in it

    // "pearls": {"symbol": "Pearl", "at": [3, 7, 11], "spins": 3}: the third, seventh and eleventh pearl of a series of free
    // spins each give three more spins.
    int pearl = -1, pearlSpins = 0;
    std::vector<int> pearlsAt;

    Value game; // "game": settings of its bonus game
};

// What a machine remembers during a series of free spins.
struct Marks {
    int wilds = 0; // a bit for each cell that has shown a wild
    int pearls = 0;
    auto parts() { return std::tie(wilds, pearls); }
};

// A window after the machine's special rules.
struct Board {
    Window window; // as the client shows it
    std::array<uint8_t, Window::mostCells> cells; // with which lines are judged: wilds in all cells where they count
    double times = 1; // multiplies all wins
    int freeSpins = 0; // given by pearls
};
Board lay(const SlotBook&, const Window&, SpinKind, Marks&);

// The marks as the client's machine state; undefined for machines without such rules.
Value stateOf(const SlotBook&, const Marks&);
Value pearlState(const Marks&);

}
