#pragma once
#include "reels/DropSymbol.h"
#include "reels/ReelEngine.h"

namespace util {

// Reels without strips: the old symbols fall out of the window, and the new ones fall in from above. Symbols that the server
// keeps ("stuck" ones) stay in their cells. Lengths in points, times in seconds.
class DropReel : public ReelEngine {
public:
    double gravity = 3000, initialVelocity = 0, maxVelocity = 1200;
    double bouncieness = 0.1; // part of its speed that a symbol keeps when it bounces
    double bounceThreshold = 100; // symbols that land slower than this don't bounce
    double fallRotationRateVariance = 0; // largest turn of a symbol that falls out, radians a second
    double reelDelayMultiplier = 0.25, reelDelayVariance = 0; // delay of each reel after its left neighbour
    double symbolDelayMulitplier = 0.05, symbolDelayVariance = 0; // delay of each row after the one below
    double dropHeightMulitplier = 1.5; // height from which symbols fall, in window heights
    double anticipationPreDelay = 0.25, anticipationSymbolDelay = 0.25, anticipationPostDelay = 0.25;

    void spin() override;
    void stop(const ReelStop&) override;
    void setReels(const ReelStop::Window&) override;
    void hideReels() override;
    void advanceTime(double seconds) override;
    BaseSymbol* getVisibleSymbolDisplayObject(int reel, int row) const override;
    void replaceVisibleSymbolDisplayObject(Ref<BaseSymbol>) override;

    ReelStop::Window stuckSymbols; // by row and reel: the name of the symbol that the server keeps there. Set it before stop().
    void clearStickSymbol(); // releases all stuck symbols
    static void describe(Describe<DropReel>&);

protected:
    void disposing() override;
    SymbolPool::MakeEmpty symbolMaker() const override;
    void onSpecSet() override;
    void onReelSet(int before) override;
    void onSymbolSet(bool clear) override;
    bool isBelow(const BaseSymbol&, const BaseSymbol&) const override;

    // For subclasses that show something else than a result.
    using Symbols = std::vector<Ref<DropSymbol>>;
    virtual ReelStop::Window firstWindow() const; // shown before the first spin
    virtual void positionSymbols(DropSymbol::State, bool isQuick = false); // creates the symbols of _window that aren't there yet
    void positionSymbol(DropSymbol&, int reel, int row, DropSymbol::State, bool isQuick);
    int calcSubSymbolIndex(const Symbol&, int reel, int row) const;
    virtual void giveBack(const Ref<DropSymbol>&); // returns a symbol to the pool
    Symbols _added; // the symbols in the window, stuck ones included

private:
    DropSymbol* find(int reel, int row) const;
    double delayOf(const DropSymbol&) const;
    void fallOut(DropSymbol&);
    void giveBack(Symbols&);

    void land(DropSymbol&);
    void allLanded();
    bool isKept(const DropSymbol&) const;
    bool hasWon(const DropSymbol&) const;
    void letGo(DropSymbol&);
    void anticipate(const std::string& symbol);
    void makeWait(int reel, const std::string& symbol);

    ReelStop::Window _window; // the result that is shown, or that is falling in
    Symbols _old; // falling out of the window
    bool _isLanding = false;
    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"};
    Inject<signals::SlotsSymbolMatchedSignal> _symbolMatched{"SlotsSymbolMatched"};
};

}
