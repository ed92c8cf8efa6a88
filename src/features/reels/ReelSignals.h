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
// A reel turns longer, since it may complete free spins or a bonus game. Values: whether this begins or ends, the reel, at the
// end whether the symbols are complete, and the cells that show them.
struct SlotsAnticipationSignal : Signal<bool, int, bool, const util::AnticipationCells&> { };
// Sent when a reel stops, if the layout sets enableFakeAnticipation and the result has such symbols. Values: the reel, and the
// cells of the whole result with symbols for free spins and for the bonus game.
struct SlotsFakeAnticipationSignal : Signal<int, const util::AnticipationCells&, const util::AnticipationCells&> { };

}
