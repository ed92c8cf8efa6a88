#pragma once
#include "slots/machine/SlotMachineView.h"

namespace view {

class PayoutFrame;

// A slot machine that is built by hand: each theme derives from it, with a layout of its own.
class SlotsWindow : public SlotMachineView {
public:
    void stopWindow(const Answer&, bool quickStop) override;
    const SeatNames& seatNames() const override;

    // Between day and night: paid spins turn one set of reels, free spins the other. The signals tell the end, also without an
    // animation.
    void playFreeSpinTransitionInAnimation();
    void playFreeSpinTransitionOutAnimation();
    Signal<> freeSpinTransitionInCompleteSignal, freeSpinTransitionOutCompleteSignal;

    virtual Ref<PayoutFrame> makePayoutFrame();

    // While a bonus game covers the machine.
    void hideView();
    void showView();

protected:
    using SlotMachineView::SlotMachineView;
    void registerResources(resources::ResourceBundle&) override;
    void layoutComplete() override;
    Ref<WinDisplay> makeWinDisplay() override;

    // Themes add what is their own.
    virtual void freeSpinTransitionInAnimationComplete();
    virtual void freeSpinTransitionOutAnimationComplete();
};

}
