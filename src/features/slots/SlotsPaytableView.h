#pragma once
#include "machines/SlotMachineSpec.h"
#include "view/BaseDialog2View.h"

namespace display {
class TouchEvent;
}
namespace util {
class ReelEngine;
}

namespace view {

// What a machine pays, on pages that cover its reels: the way into bonus games and free spins, lines, symbols and the jackpot.
class SlotsPaytableView : public BaseDialog2View {
public:
    enum FirstPage { Bonuses, Paylines };
    SlotsPaytableView(const dataModel::spec::SlotMachineSpec&, util::ReelEngine&, const Rect& reels, FirstPage = Bonuses);

    const dataModel::spec::SlotMachineSpec& slotMachineSpec() const { return *_machine; }
    util::ReelEngine& reelEngine() const { return *_reels; } // that draws the symbols
    const FirstPage firstPage;

private:
    void registerResources(resources::ResourceBundle&) override;

    const Ref<const dataModel::spec::SlotMachineSpec> _machine;
    const Ref<util::ReelEngine> _reels;
};

// The machine's own dialog, or the common one over the reels. It goes to the PopupManager, {.modal = false}, and tells by
// removeFromStageSignal that it is closed.
Ref<BaseDialog2View> makeSlotPaytable(
    const dataModel::spec::SlotMachineSpec&, util::ReelEngine&, const display::DisplayObject& reelArea);

// So many of a symbol win the jackpot.
struct JackpotRule {
    std::string symbol;
    int32_t count = 0;
};
JackpotRule jackpotRuleOf(const dataModel::spec::SlotMachineSpec&);

// A button that turns pages, at each of its touches. Fingers don't hover: on a touch screen it stays as it is.
void growUnderPointer(display::DisplayObject& button, const display::TouchEvent&);

}

namespace features {

void installPaytables(Kernel&);

}
