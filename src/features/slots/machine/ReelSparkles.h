#pragma once
#include "base/Geometry.h"
#include "reels/ReelSignals.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <map>
#include <optional>
#include <set>

namespace display {
class DisplayObject;
}
namespace util {
class ReelEngine;
}

namespace view {

class SlotMachineView;

// A cell of the reels, counted from the top left.
struct Cell {
    int reel, row;
    auto operator<=>(const Cell&) const = default;
};
Cell cellAt(const util::ReelEngine&, int reel, int row); // some machines have a reel for each cell, three side by side

// Lights on the reels: on winning cells, and on reels that may still bring a feature (anticipation). Hand-built machines derive
// from it to show the anticipation in their own way.
class ReelSparkles : public Scoped {
public:
    explicit ReelSparkles(SlotMachineView&);

    // A light that is still in the cell starts again. `isLooping` is for lights that are clips: they shine until clear().
    virtual void sparkle(Cell, bool isLooping = false, const char* style = "symbolSparkle");
    virtual void clear();
    virtual void hideAnticipation(); // on all reels
    void forgetMatches() { _bonus.matches = _freeSpins.matches = 0; } // call it when a new spin begins
    void reelsStop(bool isQuick) { _isQuick = isQuick; } // call it before they do

protected:
    void postConstruct() override;
    virtual void onAnticipation(bool isShown, int reel, bool won, const util::AnticipationCells&);
    virtual void onFakeAnticipation(int reel, const util::AnticipationCells& freeSpins, const util::AnticipationCells& bonus);
    SlotMachineView& _view;
    bool _isQuick = false; // the player stops the reels, which therefore build up no suspense

private:
    // How many symbols of a feature have come, and on which reels its anticipation is shown.
    struct Feature {
        const char* name; // also of its animation
        int matches = 0;
        std::set<int> shownOn = {};
    };
    void onSymbolStopped(util::BaseSymbol&);
    void follow(Feature&, const Feature& other, const std::vector<int32_t>& reels, int reel, bool isHit);
    void showReel(int reel, const char* animation);
    void hideReel(int reel);
    display::DisplayObject* frame(const char* ground, int reel, const char* control) const;

    std::map<Cell, Weak<display::DisplayObject>> _lit;
    std::optional<Point> _placeInCell; // of lights, from their style
    Ref<display::DisplayObject> _column; // light over the reel that turns longer than the others
    Feature _bonus{"bonus"}, _freeSpins{"freeSpin"};

    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
    Inject<signals::SlotsAnticipationSignal> _anticipation{"SlotsAnticipation"};
    Inject<signals::SlotsFakeAnticipationSignal> _fakeAnticipation{"SlotsFakeAnticipation"};
};

}
