#pragma once
#include "Window.h"
#include "base/Value.h"
#include <tuple>
#include <vector>

namespace house {

class SlotBook;

// What a machine does besides showing its strips: the "house" of its record, which no client ever sees.
struct Quirks {
    Quirks() = default;
    Quirks(const Value& house, const SlotBook&); // DataError for what no machine does

    // "special": {"bet": 80, "free": 20, "reels": 3, "turns": {"General": "Asleep", ...}, "tells": {...}}: one spin in so many
    // shows some of these symbols on that many reels, and they turn into others.
    std::array<int, 3> specialOdds{}; // by kind; 0: never
    int specialReels = 0;
    std::vector<uint8_t> turns; // by symbol
    bool isTurning(int symbol) const { return turns[size_t(symbol)] != symbol; }
    Value told; // the outcome that says so
    bool tellsDrawn = false; // "tellsDrawn": the client gets the first window too

    bool grows = false; // "grow": a wild covers four cells
    bool holds = false; // "hold": in free spins what was wild stays so
    std::vector<double> times; // "times": all money, by the number of wilds in view
    double freeTimes = 1; // "freeTimes": the money of free spins
    double doubles = 1; // "doubles": the money of a line, for each wild in it

    // "pearls": {"symbol": "Pearl", "at": [3, 7, 11], "spins": 3}: counted in free spins, they bring more of them.
    int pearl = -1, pearlSpins = 0;
    std::vector<int> pearlsAt;

    Value game; // "game": the numbers of its bonus game
};

// What a series of free spins leaves at the machine until it ends.
struct Marks {
    int wilds = 0; // a bit for each cell that has shown one
    int pearls = 0;
    auto parts() { return std::tie(wilds, pearls); }
};

// A window as the machine plays it.
struct Board {
    Window window; // in view
    std::array<uint8_t, Window::mostCells> cells; // on which lines are judged: wilds wherever they count
    double times = 1; // all its money
    int freeSpins = 0; // that it brings by itself
};
Board lay(const SlotBook&, const Window&, SpinKind, Marks&);

// What the client must know of the marks; none at most machines.
Value stateOf(const SlotBook&, const Marks&);
Value pearlState(const Marks&);

}
