#pragma once
#include "machines/SlotMachineSpec.h"
#include "view/BaseDialog2ViewMediator.h"

namespace view {

// The pays of a machine on pages of its own layout, which reads them from the context: "Lantern_payout0" is what the most
// lanterns pay. Symbols that count together are one name: "FlagRedFlagBlue_payout0".
class SlotsTemplatePaytableView : public BaseDialog2View {
public:
    explicit SlotsTemplatePaytableView(const dataModel::spec::SlotMachineSpec&);
    const dataModel::spec::SlotMachineSpec& slotMachineSpec() const { return *_machine; }
    const std::string& progressiveSymbol() const { return _progressiveSymbol; } // that wins the jackpot

private:
    void setPays();
    void setJackpot(int32_t count);

    const Ref<const dataModel::spec::SlotMachineSpec> _machine;
    std::string _progressiveSymbol;
};

}

namespace mediator {

class SlotsTemplatePaytableViewMediator : public DialogMediatorOf<view::SlotsTemplatePaytableView> {
private:
    void registerListeners() override;
    void layoutComplete() override;
    void turnPage(int by);
    void drawPaylines();

    int _page = 0;
};

}
