#pragma once
#include "reels/ReelEngine.h"
#include "reels/ReelRenderData.h"

namespace util {

// Reels that turn as drums do: they gather speed, and one after the other comes to rest with a small bounce.
class DrumReel : public ReelEngine {
public:
    double speed = 6, speedVariance = 0, initialSpeed = 0; // rows a second
    double acceleration = 0.3, deceleration = 0.75; // of it, in a sixtieth of a second
    int32_t visibleRowCountPadding = 1; // rows that are drawn below the window
    double msAnticipationDelay = 0; // that a reel turns longer when something may come
    std::string blankSymbolName; // of strips on which every second place is blank
    Dictionary<std::string, std::string> myReplaces; // what comes into view under the first name wears the art of the second

    void spin() override;
    void stop(const ReelStop&) override;
    void advanceTime(double seconds) override;
    BaseSymbol* getVisibleSymbolDisplayObject(int reel, int row) const override;
    void replaceVisibleSymbolDisplayObject(Ref<BaseSymbol>) override;
    void refreshReels() override;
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

    virtual const Symbol& drawnFor(const Symbol&) const; // whose art a symbol of the strip wears that comes into view

    // For drums that stand differently.
    virtual void setSymbolPosition(BaseSymbol& symbol, Point at, int reel);
    virtual AnticipationCells cellsOf(std::string_view symbol) const; // of the result

private:
    // A drum, and what is seen of it.
    struct Drum {
        ReelRenderData data;
        std::vector<Ref<BaseSymbol>> shown; // by the place in the strip
        std::vector<BaseSymbol*> slots; // by row, from the one above the window on; a tall symbol stands in its first
        std::vector<BaseSymbol*> before; // the same, when it was last drawn
        std::vector<Ref<BaseSymbol>> hidden; // that have been seen since the drum turns, and stay for the next time
        std::optional<int> top; // the strip's place for which the slots hold; none: to be drawn anew
    };
    std::vector<Drum>& drums() { return _drums[size_t(_reelSet)]; }
    const std::vector<Drum>& drums() const { return _drums[size_t(_reelSet)]; }
    template <class F> void forEachReel(int reel, F function); // -1: all

    void draw(int reel);
    void drawAll();
    bool slide(int reel); // as long as the same symbols are seen; false: they are not
    BaseSymbol& show(Drum&, int reel, int index, const Symbol&);
    Ref<BaseSymbol> takeHidden(Drum&, const Symbol&);
    void hide(Drum&, Ref<BaseSymbol>);
    void hideUnseen(Drum&);
    void clearHidden(Drum&);
    void rest(int reel);
    void animateMatched();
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
