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

// Shows the wins of a spin after the reels have stopped: all at once, then one after the other. Hand-built machines derive from
// it to show wins in their own way.
class WinDisplay : public Scoped {
public:
    using Answer = data::betable::SlotsBetResponse;
    using Outcome = data::betable::SlotsOutcome;
    using Payline = PaylineArt::Payline;
    using Cells = PaylineArt::Cells;
    enum Feature { BonusGame, FreeSpins };
    enum Telling { Loudly, Silently };

    explicit WinDisplay(SlotMachineView&);
    void useReels(); // call it after a change of the reel set

    // Without `complete` the display repeats until kill(). A new display ends the running one without calling its `complete`.
    virtual void highlightMBallStyle(const Answer&, Callback<> complete = {});
    // All at once, with this animation of the layout.
    virtual void highlightAllOutcomes(const Answer&, const char* animation = "flashPayline", Callback<> complete = {});
    virtual void highlightOutcomes(const Answer&, Callback<> complete = {}); // one after the other
    void highlightBonusOrFreeSpinLine(const Answer&, Feature, Callback<> complete); // only the wins that start the feature
    virtual void highlightLines(int count); // the first `count` lines
    // Draws a single line and boxes around cells, without sounds. Several lines are drawn `isBesideOthers`.
    void highlight(int index, const std::optional<Payline>&, const Cells& matched = {}, bool drawLines = true,
        bool drawBoxes = true, bool isBesideOthers = false);
    void dimNonMatching(const Cells& matched); // all other cells; with none the symbols get their own opacity back
    void dimAll(); // after a spin without a win
    bool isHighlightingPaylines() const { return _drawn >= 0; }
    bool areWinsAbove(const Answer&) const; // most winning symbols are in the upper half of the reels
    bool isRunning() const; // also before the first win is drawn alone

    // Ends the display and resets the meters. `complete` is called unless `Silently` is given.
    void kill(Telling = Loudly);
    virtual void clearPaylineHighlights();

protected:
    struct Turn { // one win that is shown, and its index in the answer
        Ref<const Outcome> outcome;
        int index;
        Cells cells;
        double payout, multiplier;
    };
    // Whether a win is drawn when all are shown at once.
    virtual bool isFlashed(const Outcome& outcome) const { return shouldHighlightOutcome(outcome); }
    virtual bool shouldHighlightOutcome(const Outcome& outcome) const // or one after the other
    {
        return outcome.payout > 0 && (outcome.hasWon() || outcome.outcome == Outcome::JACKPOT);
    }
    virtual bool fadesSymbols() const; // dims the symbols themselves instead of shading their cells
    virtual size_t numSymbolsToHighlight(const Outcome&) const; // from the start of the line
    virtual Cells cellsOf(const Outcome&, const Answer&) const;
    virtual std::vector<Turn> inOrder(const Answer&) const; // in which wins are shown one after the other
    // The animation that shows one win. The animations of several wins are joined in a timeline.
    virtual Ref<Animation> createPaylineHighlight(Turn);
    virtual Ref<Animation> flashOf(const Turn&) { return flash("flashPayline"); }
    // isFirstTime: in this display. Not called if the win is already drawn.
    virtual void onPaylineAnimationStart(const Turn&, bool isFirstTime);
    virtual void animateWinningSymbols(const Turn&, bool isFirstTime); // and play their sounds
    virtual void playHighlightSound(const Turn&, bool isFirstTime);
    virtual void ended() { } // called by kill()

    Ref<Animation> flash(const char* animation) const; // of all drawn lines
    util::BaseSymbol* symbolAt(Cell) const;
    void drawTurn(const Turn&); // lines, boxes and sparkles
    bool isQuiet() const { return _isQuiet; }

    SlotMachineView& _view;
    // Seconds before highlightOutcomes() shows the first win, so that the player can read the total.
    double _flashPaylineDelay = 1;
    double _pauseBehind = 0; // seconds between the last win and `complete`
    double _lineAlpha; // used when several lines are drawn at once

private:
    void begin();
    void start(const Answer&, Ref<Timeline>, Callback<> complete); // also shows the total win
    void track(Ref<Timeline>, Callback<> complete);
    template <class F> Ref<Timeline> oneByOne(const Answer&, bool isEndless, F isShown);
    Ref<Timeline> oneByOne(const Answer&, bool isEndless);
    Cells winnersOf(const Answer&) const;
    void drawAll(const Answer&);
    void drawBoxes(int index, const Cells&);
    void show(const Turn&);

    Cells find(const Outcome&, const Answer&) const;
    std::string soundOf(const Cells&);

    PaylineArt _art;
    std::vector<Ref<display::DisplayObject>> _boxes; // used if the layout has a picture for boxes
    display::Container* _paylines = nullptr;
    std::vector<Call> _wave; // delayed starts of the symbols' animations
    int _drawn = -1; // index of the win that is shown; -1: none
    std::set<int> _shownBefore; // indices of wins, in this display
    // Sounds already played in this display. No value before the first display: then no sounds are played.
    std::optional<std::set<std::string>> _playedSounds;
    bool _isQuiet = false;
};

}
