#pragma once
#include "machines/SlotMachineSpec.h"
#include "view/BaseDialog2ViewMediator.h"

namespace util {
class ReelEngine;
}

namespace view {

// The paytable of the family's machines. The pages are drawn by the layout of each machine; the mediator fills in pays, symbols
// and lines.
class FamilyPaytableView : public BaseDialog2View {
public:
    using Machine = dataModel::spec::SlotMachineSpec;
    static bool isThereFor(const Machine&);
    FamilyPaytableView(const Machine&, util::ReelEngine&);
    std::string viewName() const override; // each machine's paytable is counted by itself

    const Machine& slotMachineSpec() const { return *_machine; }
    util::ReelEngine& reelEngine() const { return *_reels; } // creates the pictures of the symbols

private:
    void registerResources(resources::ResourceBundle&) override;
    const Ref<const Machine> _machine;
    const Ref<util::ReelEngine> _reels;
};

}

namespace mediator {

class FamilyPaytableViewMediator : public DialogMediatorOf<view::FamilyPaytableView> {
    void registerListeners() override;
    void layoutComplete() override;
    void turnPage(int by); // after the last page follows the first
    void addPaylines();
    void updateJackpotList();

    int _page = 0;
};

}
