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

// Shows what a spin has won once its reels stand: all wins at once, then one after the other. Machines built by hand derive from
// it where they show wins in a way of their own.
class WinDisplay : public Scoped {
public:
    using Answer = data::betable::SlotsBetResponse;
    using Outcome = data::betable::SlotsOutcome;
    enum Feature { BonusGame, FreeSpins };
    enum Telling { Loudly, Silently };

    explicit WinDisplay(SlotMachineView&);
    void useReels(); // those that turn now

    // Without somebody who waits for its end the wins go round until kill(). A new display ends the old one silently.
    virtual void highlightMBallStyle(const Answer&, Callback<> complete = {});
    virtual void highlightAllOutcomes(const Answer&, Callback<> complete = {}); // at once
    virtual void highlightOutcomes(const Answer&, Callback<> complete = {}); // one after the other
    void highlightBonusOrFreeSpinLine(const Answer&, Feature, Callback<> complete); // only what starts that
    virtual void highlightLines(int count); // the first ones that are played
    void dimAll(); // nothing has won
    bool isHighlightingPaylines() const { return _drawn >= 0; }

    // Ends the display and resets the meters. Whoever waits for the end hears of it, unless this is silent.
    void kill(Telling = Loudly);
    virtual void clearPaylineHighlights();

protected:
    using Cells = PaylineArt::Cells;
    struct Turn { // one win, and its place in the answer
        Ref<const Outcome> outcome;
        int index;
        Cells cells;
        double payout, multiplier;
    };
    virtual bool isFlashed(const Outcome& outcome) const { return shouldHighlightOutcome(outcome); } // with all others
    virtual bool shouldHighlightOutcome(const Outcome& outcome) const // alone
    {
        return outcome.payout > 0 && (outcome.hasWon() || outcome.outcome == Outcome::JACKPOT);
    }
    virtual size_t numSymbolsToHighlight(const Outcome&) const; // along its line
    virtual Cells cellsOf(const Outcome&, const Answer&) const;
    // What runs while a win has its turn. With others beside it, they go into one timeline.
    virtual Ref<Animation> createPaylineHighlight(Turn);
    virtual Ref<Animation> flashOf(const Turn&) { return flash("flashPayline"); }
    virtual void onPaylineAnimationStart(const Turn&, bool isFirstTime); // in this display; not when it is drawn already
    virtual void animateWinningSymbols(const Turn&, bool isFirstTime); // and their sounds
    virtual void playHighlightSound(const Turn&, bool isFirstTime);
    virtual void ended() { } // by kill()

    Ref<Animation> flash(const char* animation) const; // of all lines
    util::BaseSymbol* symbolAt(Cell) const;
    void drawTurn(const Turn&); // lines, boxes and sparkles
    bool isQuiet() const { return _isQuiet; }

    SlotMachineView& _view;
    double _flashPaylineDelay = 1; // seconds of highlightOutcomes() in which the sum is read first
    double _pauseBehind = 0; // seconds, for those who wait for its end
    double _lineAlpha; // of lines without boxes

private:
    static std::vector<Turn> inOrder(const Answer&);
    void begin();
    void start(const Answer&, Ref<Timeline>, Callback<> complete); // with the sum of the spin
    void track(Ref<Timeline>, Callback<> complete);
    template <class F> Ref<Timeline> oneByOne(const Answer&, bool isEndless, F isShown);
    Ref<Timeline> oneByOne(const Answer&, bool isEndless);
    void drawAll(const Answer&);
    void drawBoxes(int index, const Cells&);
    void show(const Turn&);

    Cells find(const Outcome&, const Answer&) const;
    Cell cellAt(int reel, int row) const;
    void dimAllBut(const Cells&);
    std::string soundOf(const Cells&);

    PaylineArt _art;
    std::vector<Ref<display::DisplayObject>> _boxes; // of machines that have them as pictures
    display::Container* _paylines = nullptr;
    std::vector<Call> _wave; // of symbols that begin to move
    int _drawn = -1; // the place of the win that is shown
    std::set<int> _shownBefore; // in this display
    std::optional<std::set<std::string>> _playedSounds; // in this display; none before the first one
    bool _isQuiet = false;
};

}
