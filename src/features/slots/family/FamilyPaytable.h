#pragma once
#include "machines/SlotMachineSpec.h"
#include "view/BaseDialog2ViewMediator.h"

namespace util {
class ReelEngine;
}

namespace view {

// What a machine of the family pays, on pages that its own layout draws. They leave places for pays, symbols and lines.
class FamilyPaytableView : public BaseDialog2View {
public:
    using Machine = dataModel::spec::SlotMachineSpec;
    static bool isThereFor(const Machine&);
    FamilyPaytableView(const Machine&, util::ReelEngine&);

    const Machine& slotMachineSpec() const { return *_machine; }
    util::ReelEngine& reelEngine() const { return *_reels; } // that draws the symbols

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
    void turnPage(int by); // behind the last one comes the first
    void addPaylines();
    void updateJackpotList();

    int _page = 0;
};

}
