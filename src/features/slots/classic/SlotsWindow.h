#pragma once
#include "resources/ResourceRef.h"
#include "slots/machine/SlotMachineView.h"

namespace resources::resourceTypes {
class SoundBundleResource;
}
namespace service {
class IStatsController;
}
namespace signals {
struct DisplayMessagePopupSignal;
}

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
    void layoutFailed() override;
    void removeFromStage() override;

    // Themes add what is their own.
    virtual void freeSpinTransitionInAnimationComplete();
    virtual void freeSpinTransitionOutAnimationComplete();
    virtual std::string soundBundle() const { return themeName(); } // empty: its sounds are files of their own

private:
    resources::ResourceRef<resources::resourceTypes::SoundBundleResource> _themeSounds;
    Inject<resources::ResourceManager> _resources;
    InjectOptional<service::IStatsController> _stats;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _hideLoading{"HideLoadingViewSignal"}, _returnToLobby{"ForceReturnToLobbySignal"};
};

}
