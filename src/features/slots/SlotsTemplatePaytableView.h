#pragma once
#include "machines/SlotMachineSpec.h"
#include "view/BaseDialog2ViewMediator.h"

namespace view {

// A paytable with the machine's own layout, which reads the pays from the context: "Lantern_payout0" is the highest pay of the
// symbol "Lantern". Symbols that count together have one joined name: "FlagRedFlagBlue_payout0".
class SlotsTemplatePaytableView : public BaseDialog2View {
public:
    explicit SlotsTemplatePaytableView(const dataModel::spec::SlotMachineSpec&);
    const dataModel::spec::SlotMachineSpec& slotMachineSpec() const { return *_machine; }
    const std::string& progressiveSymbol() const { return _progressiveSymbol; } // wins the jackpot; may be empty
    int32_t progressiveSymbolCount() const { return _progressiveSymbolCount; } // how many of them are needed

private:
    void setPays();
    void setJackpot();

    const Ref<const dataModel::spec::SlotMachineSpec> _machine;
    std::string _progressiveSymbol;
    int32_t _progressiveSymbolCount = 0;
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
