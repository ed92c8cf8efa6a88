#pragma once
#include "wiring/Signal.h"
#include <vector>

namespace util {

class BaseSymbol;

// A cell of the result whose symbol may start free spins or a bonus game.
struct AnticipationInfo {
    std::string symbolName;
    int row = 0, col = 0;
};
using AnticipationCells = std::vector<AnticipationInfo>;

}

// Sent by the reels of a machine. "SlotsReelsStarted", "SlotsReelStopped" (with the reel's index) and "SlotsReelsStopped" are
// plain signals of those names.
namespace signals {

struct SlotsSymbolStoppedSignal : Signal<util::BaseSymbol&> { };
struct SlotsSymbolMatchedSignal : Signal<util::BaseSymbol&> { };
// A reel turns longer since it may complete free spins or a bonus game (true); that is over (false).
// begins, reel, whether it was completed, cells
struct SlotsAnticipationSignal : Signal<bool, int, bool, const util::AnticipationCells&> { };
// At each stop of a reel: all cells of the result with symbols that start free spins or bonus games.
struct SlotsFakeAnticipationSignal : Signal<int, const util::AnticipationCells&, const util::AnticipationCells&> {
}; // stopped reel, cells for free spins, cells for the bonus game

}
