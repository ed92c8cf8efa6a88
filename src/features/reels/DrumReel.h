#pragma once
#include "reels/ReelEngine.h"
#include "reels/ReelRenderData.h"

namespace util {

// Reels that turn like drums: they accelerate together, then stop one after the other with a small bounce.
class DrumReel : public ReelEngine {
public:
    double speed = 6, speedVariance = 0, initialSpeed = 0; // rows a second
    double acceleration = 0.3, deceleration = 0.75; // change of the speed in a sixtieth of a second
    int32_t visibleRowCountPadding = 1; // rows drawn below the window
    double msAnticipationDelay = 0; // how much longer a reel turns that may complete a bonus game or free spins
    std::string blankSymbolName; // for strips on which every second place is blank
    Dictionary<std::string, std::string> myReplaces; // symbol name -> name of the symbol whose picture is drawn instead

    void spin() override;
    void stop(const ReelStop&) override;
    void advanceTime(double seconds) override;
    BaseSymbol* getVisibleSymbolDisplayObject(int reel, int row) const override;
    void replaceVisibleSymbolDisplayObject(Ref<BaseSymbol>) override;
    void refreshReels() override;
    void forceRefreshReels(); // makes all visible symbols anew
    static void describe(Describe<DrumReel>&);

protected:
    void disposing() override;
    void onSpecSet() override;
    void onReelSet(int before) override;
    void onSymbolSet(bool clear) override;
    void insertSymbolAtPosition(Ref<BaseSymbol>, int reel, int row, double fade) override;
    void replaceVisibleSymbol(const Symbol&, const Symbol&, int reel) override;
    void animateVisibleSymbolsByName(const std::vector<std::string>&, const std::string& animation, int reel) override;
    void hideSymbolsOnReel(int reel, double seconds) override;

    virtual const Symbol& drawnFor(const Symbol&) const; // the symbol whose picture is drawn for a symbol of the strip

    // Overridden by reels with another geometry.
    virtual void setSymbolPosition(BaseSymbol& symbol, Point at, int reel);
    virtual AnticipationCells cellsOf(std::string_view symbol) const; // the cells of the result that show this symbol

private:
    // One reel: its strip, and the symbols drawn for it.
    struct Drum {
        ReelRenderData data;
        std::vector<Ref<BaseSymbol>> shown; // by index in the strip
        std::vector<BaseSymbol*> slots; // by row, from the row above the window on; a tall symbol is in its first row only
        std::vector<BaseSymbol*> before; // the slots of the previous drawing
        std::vector<Ref<BaseSymbol>> hidden; // symbols that have left the window of a turning reel, kept for reuse
        std::optional<int> top; // index in the strip for which `slots` is valid; empty: draw() is needed
    };
    std::vector<Drum>& drums() { return _drums[size_t(_reelSet)]; }
    const std::vector<Drum>& drums() const { return _drums[size_t(_reelSet)]; }
    template <class F> void forEachReel(int reel, F function); // reel -1: all reels

    void draw(int reel);
    void drawAll();
    bool slide(int reel); // moves the visible symbols; false: others come into view, so draw() is needed
    BaseSymbol& show(Drum&, int reel, int index, const Symbol&);
    Ref<BaseSymbol> takeHidden(Drum&, const Symbol&);
    void hide(Drum&, Ref<BaseSymbol>);
    void hideUnseen(Drum&);
    void clearHidden(Drum&);
    void rest(int reel);
    void animateMatched();
    void cancelStops();
    std::vector<const Symbol*> columnOf(int reel) const;
    void writeContext(int reel);

    void planAnticipation();
    int markAnticipating(std::string_view symbol);
    void anticipationNextStep(int stopped);
    void resetAnticipation();

    std::vector<std::vector<Drum>> _drums; // by reel set
    AnticipationCells _cells, _freeSpinCells, _bonusCells;
    std::vector<Call> _stops;
    Inject<BaseSignal> _anyStopped{"SlotsReelStopped"}, _allStopped{"SlotsReelsStopped"};
    Inject<signals::SlotsAnticipationSignal> _anticipation{"SlotsAnticipation"};
    Inject<signals::SlotsFakeAnticipationSignal> _fakeAnticipation{"SlotsFakeAnticipation"};
};

}
