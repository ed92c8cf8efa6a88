#pragma once
#include "reels/ReelSignals.h"
#include "slots/family/FamilySlotsMediator.h"
#include "slots/machine/ReelSparkles.h"
#include <map>

namespace view {

// Lanterns are wild symbols that grow over their reel and the next one when the reels have stopped. Flowers light up the reels on
// which they land; three of them bring free spins.
class RazeRirezavorView : public FamilySlotsView {
public:
    RazeRirezavorView(const SlotMachineSpec&, bool skipSplash);
    void playFreeSpinTransitionInAnimation() override;
    void playFreeSpinTransitionOutAnimation() override;
    void showNight(int reel, bool isShown); // the night background of a reel

private:
    void payoutFrameHides() override;
    Ref<ReelSparkles> makeSparkles() override;
};

}

namespace mediator {

class RazeRirezavorMediator : public FamilySlotsMediator {
public:
    view::RazeRirezavorView& view() const { return static_cast<view::RazeRirezavorView&>(FamilySlotsMediator::view()); }
    void spin() override;
    void onReelsStopped(Callback<> settled) override;
    bool hurry() override;

private:
    void begin() override;
    void splashTouched() override;
    void onSymbolStopped(util::BaseSymbol&);
    void onStartExpand(util::BaseSymbol&);
    void onExpandComplete(const util::BaseSymbol&);
    void cover(view::Cell);
    void removeExpandedWilds();

    const Ref<util::BaseSymbol>& fromLast(size_t i) const { return _wildSymbols[_wildSymbols.size() - 1 - i]; }

    std::vector<Ref<util::BaseSymbol>> _wildSymbols; // the lanterns of this spin, in landing order
    std::vector<Call> _turns; // scheduled starts of their growth
    size_t _wildExpandCount = 0;
    // Continues the spin when all have grown; a member, since a symbol's animation keeps the callback of its first play.
    Callback<> _settled;
    std::vector<Ref<display::DisplayObject>> _expandedWilds; // reused in each spin
    std::map<view::Cell, display::DisplayObject*> _wildLocation; // by cell: those used in this spin

    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

}
