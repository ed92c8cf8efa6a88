#pragma once
#include "wiring/Signal.h"
#include <vector>

namespace util {

class BaseSymbol;

// A symbol that may be part of something larger.
struct AnticipationInfo {
    std::string symbolName;
    int row = 0, col = 0;
};
using AnticipationCells = std::vector<AnticipationInfo>;

}

// What the reels of a machine tell everybody around them. "SlotsReelsStarted", "SlotsReelStopped" (reel) and "SlotsReelsStopped"
// are plain signals of those names.
namespace signals {

struct SlotsSymbolStoppedSignal : Signal<util::BaseSymbol&> { };
struct SlotsSymbolMatchedSignal : Signal<util::BaseSymbol&> { };
// A reel turns longer since something may come (true), or it has come or not (false; won).
struct SlotsAnticipationSignal : Signal<bool, int, bool, const util::AnticipationCells&> { }; // shown, reel, won, cells
// At each stop of a reel: all cells of the result that start something.
struct SlotsFakeAnticipationSignal : Signal<int, const util::AnticipationCells&, const util::AnticipationCells&> {
}; // reel, free spins, bonus

}
