#pragma once
#include "machines/SlotsOutcome.h"
#include "reels/ReelSignals.h"
#include "slots/classic/BonusScreen.h"
#include "slots/classic/SlotsWindow.h"

namespace view {

// The view of a machine in a wood full of fireflies; it can't be played. In free spins all symbols have other pictures, and wands
// play a sound when they land.
class ZuririzezUdevuzuView : public SlotsWindow {
public:
    ZuririzezUdevuzuView(const SlotMachineSpec&, bool skipSplash);

private:
    void registerResources(resources::ResourceBundle&) override;
    std::string soundBundle() const override;
    void layoutComplete() override;
    Ref<ReelSparkles> makeSparkles() override;
    void freeSpinTransitionInAnimationComplete() override;
    void freeSpinTransitionOutAnimationComplete() override;
    void onSymbolStopped(util::BaseSymbol&);

    Inject<signals::SlotsSymbolStoppedSignal> _symbolStopped{"SlotsSymbolStopped"};
};

class ZuririzezUdevuzuBonusGameView : public BonusScreen {
public:
    explicit ZuririzezUdevuzuBonusGameView(const data::betable::SlotsOutcome&);
    const Ref<const data::betable::SlotsOutcome> outcome;

private:
    void registerResources(resources::ResourceBundle&) override;
};

}

namespace view::slots {

// The page that explains the bonus game before it begins.
class ZuririzezUdevuzuBonusInfoView : public BaseView {
public:
    explicit ZuririzezUdevuzuBonusInfoView(const dataModel::spec::SlotMachineSpec&);
    static void describe(Describe<ZuririzezUdevuzuBonusInfoView>&);

private:
    void registerResources(resources::ResourceBundle&) override;
    const Ref<const dataModel::spec::SlotMachineSpec> _machine;
};

}
