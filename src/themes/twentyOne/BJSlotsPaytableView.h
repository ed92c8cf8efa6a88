#pragma once
#include "machines/BlackjackSlots.h"
#include "view/BaseDialog2ViewMediator.h"

namespace view {

// The paytable of the blackjack machines: their rules, and the lines of the hands.
class BJSlotsPaytableView : public BaseDialog2View {
public:
    BJSlotsPaytableView(const dataModel::spec::BJSlotMachineSpec&, std::string layout);
    const dataModel::spec::BJSlotMachineSpec& slotMachineSpec() const { return *_machine; }

private:
    void registerResources(resources::ResourceBundle&) override;
    const Ref<const dataModel::spec::BJSlotMachineSpec> _machine;
};

}

namespace mediator {

class BJSlotsPaytableViewMediator : public DialogMediatorOf<view::BJSlotsPaytableView> {
public:
    struct Rule { // a text key, and the values for its placeholders
        std::string text;
        std::vector<Value> data = {};
    };
    static std::vector<Rule> rulesOf(const dataModel::spec::BJSlotMachineSpec&);

private:
    void viewLoaded() override;
    void registerListeners() override;
    void layoutComplete() override;
    void fillPaylines();
    void turnTo(int page); // wraps around at both ends

    int _page = 0;
};

}
