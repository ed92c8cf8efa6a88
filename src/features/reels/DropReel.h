#pragma once
#include "reels/DropSymbol.h"
#include "reels/ReelEngine.h"

namespace util {

// Reels without strips: the old symbols fall out of the window, and the new ones fall in from above. Some stay where they are for
// as long as the server keeps them. Lengths in points, times in seconds.
class DropReel : public ReelEngine {
public:
    double gravity = 3000, initialVelocity = 0, maxVelocity = 1200;
    double bouncieness = 0.1; // the part of its speed that a symbol keeps
    double bounceThreshold = 100; // who lands slower does not bounce
    double fallRotationRateVariance = 0; // symbols that fall out may turn
    double reelDelayMultiplier = 0.25, reelDelayVariance = 0; // each reel after the one on its left
    double symbolDelayMulitplier = 0.05, symbolDelayVariance = 0; // each row after the one below
    double dropHeightMulitplier = 1.5; // in heights of the window
    double anticipationPreDelay = 0.25, anticipationSymbolDelay = 0.25, anticipationPostDelay = 0.25;

    void spin() override;
    void stop(const ReelStop&) override;
    void setReels(const ReelStop::Window&) override;
    void hideReels() override;
    void advanceTime(double seconds) override;
    BaseSymbol* getVisibleSymbolDisplayObject(int reel, int row) const override;
    void replaceVisibleSymbolDisplayObject(Ref<BaseSymbol>) override;

    ReelStop::Window stuckSymbols; // by row and reel, which symbol the server keeps there; for the next stop
    void clearStickSymbol(); // lets all of them go
    static void describe(Describe<DropReel>&);

protected:
    void disposing() override;
    SymbolPool::MakeEmpty symbolMaker() const override;
    void onSpecSet() override;
    void onReelSet(int before) override;
    void onSymbolSet(bool clear) override;
    bool isBelow(const BaseSymbol&, const BaseSymbol&) const override;

    // For reels that show something else than a result.
    using Symbols = std::vector<Ref<DropSymbol>>;
    virtual ReelStop::Window firstWindow() const; // before the first spin
    virtual void positionSymbols(DropSymbol::State, bool isQuick = false); // adds those that are not there yet
    void positionSymbol(DropSymbol&, int reel, int row, DropSymbol::State, bool isQuick);
    int calcSubSymbolIndex(const Symbol&, int reel, int row) const;
    virtual void giveBack(const Ref<DropSymbol>&); // it is not seen any more
    Symbols _added; // of this result, and those that stay from earlier ones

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

    ReelStop::Window _window; // that is seen, or will be
    Symbols _old; // falling out
    bool _isLanding = false;
    Inject<BaseSignal> _reelStopped{"SlotsReelStopped"};
    Inject<signals::SlotsSymbolMatchedSignal> _symbolMatched{"SlotsSymbolMatched"};
};

}
