#pragma once
#include "slots/machine/SlotMachineView.h"

namespace view {

// A slot machine that is built by hand: each theme derives from it, with a layout of its own.
class SlotsWindow : public SlotMachineView {
public:
    void stopWindow(const Answer&, bool quickStop) override;
    const SeatNames& seatNames() const override;

protected:
    using SlotMachineView::SlotMachineView;
    void registerResources(resources::ResourceBundle&) override;
    void layoutComplete() override;
};

}
