#pragma once
#include "machines/SlotsBetResponse.h"
#include "slots/machine/PaylineArt.h"
#include "time/Animation.h"
#include "wiring/Scoped.h"
#include <optional>
#include <set>

class Timeline;

namespace view {

class SlotMachineView;

// Shows what a spin has won once its reels stand: all wins at once, then one after the other.
class WinDisplay : public Scoped {
public:
    using Answer = data::betable::SlotsBetResponse;
    using Outcome = data::betable::SlotsOutcome;
    enum Feature { BonusGame, FreeSpins };
    enum Telling { Loudly, Silently };

    explicit WinDisplay(SlotMachineView&);
    void useReels(); // those that turn now

    // Without somebody who waits for its end the wins go round until kill(). A new display ends the old one silently.
    void highlightMBallStyle(const Answer&, Callback<> complete = {});
    void highlightBonusOrFreeSpinLine(const Answer&, Feature, Callback<> complete); // only what starts that
    void highlightLines(int count); // the first ones that are played
    bool isHighlightingPaylines() const { return _drawn >= 0; }

    // Ends the display and resets the meters. Whoever waits for the end hears of it, unless this is silent.
    void kill(Telling = Loudly);
    void clearPaylineHighlights();

private:
    using Cells = PaylineArt::Cells;
    struct Step { // one win, and its place in the answer
        Ref<const Outcome> outcome;
        int index;
        Cells cells;
        double payout, multiplier;
    };
    static std::vector<Step> inOrder(const Answer&);
    static bool isShown(const Outcome& outcome)
    {
        return outcome.payout > 0 && (outcome.hasWon() || outcome.outcome == Outcome::JACKPOT);
    }
    Ref<Animation> flash(const char* animation) const;
    void append(Timeline&, const Answer&, Step);
    void start(Ref<Timeline>, Callback<> complete);
    void drawAll(const Answer&);
    void show(const Step&);

    Cells cellsOf(const Outcome&, const Answer&) const;
    Cells find(const Outcome&, const Answer&) const;
    Cell cellAt(int reel, int row) const;
    util::BaseSymbol* symbolAt(Cell) const;
    void dimAllBut(const Cells&);
    void animate(const Cells&, int multiplier);
    std::string soundOf(const Cells&);

    SlotMachineView& _view;
    PaylineArt _art;
    display::Container* _paylines = nullptr;
    int _drawn = -1; // the place of the win that is shown
    std::set<int> _shownBefore; // in this display
    std::optional<std::set<std::string>> _playedSounds; // in this display; none before the first one
    bool _isQuiet = false;
};

}
