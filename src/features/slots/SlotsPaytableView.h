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

// The common paytable, on pages that cover the reels: bonus games and free spins, paylines, symbols and the jackpot.
class SlotsPaytableView : public BaseDialog2View {
public:
    enum FirstPage { Bonuses, Paylines };
    SlotsPaytableView(const dataModel::spec::SlotMachineSpec&, util::ReelEngine&, const Rect& reels, FirstPage = Bonuses);

    const dataModel::spec::SlotMachineSpec& slotMachineSpec() const { return *_machine; }
    util::ReelEngine& reelEngine() const { return *_reels; } // creates the pictures of the symbols
    const FirstPage firstPage;

private:
    void registerResources(resources::ResourceBundle&) override;

    const Ref<const dataModel::spec::SlotMachineSpec> _machine;
    const Ref<util::ReelEngine> _reels;
};

// The machine's own paytable, or SlotsPaytableView if it has none. Show it with PopupManager::addPopup() and {.modal = false};
// removeFromStageSignal is dispatched when it closes.
Ref<BaseDialog2View> makeSlotPaytable(
    const dataModel::spec::SlotMachineSpec&, util::ReelEngine&, const display::DisplayObject& reelArea);

// The symbol that wins the jackpot, and how many of them are needed.
struct JackpotRule {
    std::string symbol;
    int32_t count = 0;
};
JackpotRule jackpotRuleOf(const dataModel::spec::SlotMachineSpec&);

// The entry's pays as multiples of the total bet, lowest first: "Total bet × 2 · 10 · 50". Empty if it has none.
std::string totalBetsOf(const dataModel::spec::PaytableEntry&);

// The rows of a list of the machine's paylines.
Value paylineRows(const dataModel::spec::SlotMachineSpec&, const Value& color);

// Enlarges a button while the mouse is over it. Call this for each touch event of the button. Touch screens have no hovering.
void growUnderPointer(display::DisplayObject& button, const display::TouchEvent&);

}

namespace features {

void installPaytables(Kernel&);

}
