#pragma once
#include "reels/ReelSignals.h"
#include "slots/family/FamilySlotsMediator.h"
#include "slots/machine/ReelSparkles.h"
#include <map>

namespace view {

// Moths dance round paper lanterns. A lantern that lands grows over its reel and the next one, and night flowers light the reels
// on which they open.
class RazeRirezavorView : public FamilySlotsView {
public:
    RazeRirezavorView(const SlotMachineSpec&, bool skipSplash);
    void playFreeSpinTransitionInAnimation() override;
    void playFreeSpinTransitionOutAnimation() override;
    void showNight(int reel, bool isShown); // behind the symbols

private:
    void layoutComplete() override;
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

    std::vector<Ref<util::BaseSymbol>> _wildSymbols; // of this spin, as they have landed
    std::vector<Call> _turns; // of theirs to grow
    size_t _wildExpandCount = 0;
    Callback<> _settled; // waits for all of them; a symbol that grows again tells whoever asked it first
    std::vector<Ref<display::DisplayObject>> _expandedWilds; // used again with each spin
    std::map<view::Cell, display::DisplayObject*> _wildLocation; // those of this spin

    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

}
