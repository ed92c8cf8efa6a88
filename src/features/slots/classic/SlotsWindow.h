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

// The view of hand-built machines. Each theme derives from it and has its own layout.
class SlotsWindow : public SlotMachineView {
public:
    void stopWindow(const Answer&, bool quickStop) override;
    virtual bool canStopQuickly() const { return true; } // false: the reels of this spin take their time
    const SeatNames& seatNames() const override;

    // Paid spins and free spins have different reels. These functions switch between them with a transition. The signals are
    // dispatched also without an animation.
    virtual void playFreeSpinTransitionInAnimation();
    virtual void playFreeSpinTransitionOutAnimation();
    Signal<> freeSpinTransitionInCompleteSignal, freeSpinTransitionOutCompleteSignal;

    virtual Ref<PayoutFrame> makePayoutFrame();

    // Called when a bonus game covers the machine, and after it.
    void hideView();
    void showView();

protected:
    using SlotMachineView::SlotMachineView;
    void registerResources(resources::ResourceBundle&) override;
    void loadThemeSounds(); // in the background: the machine doesn't wait for them
    void layoutComplete() override;
    Ref<WinDisplay> makeWinDisplay() override;
    void layoutFailed() override;
    void removeFromStage() override;

    // Themes can extend these.
    virtual void freeSpinTransitionInAnimationComplete();
    virtual void freeSpinTransitionOutAnimationComplete();
    virtual std::string soundBundle() const { return themeName(); } // empty: the theme has its sounds as single files

private:
    resources::ResourceRef<resources::resourceTypes::SoundBundleResource> _themeSounds;
    Inject<resources::ResourceManager> _resources;
    Inject<service::IStatsController> _stats;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _hideLoading{"HideLoadingViewSignal"}, _returnToLobby{"ForceReturnToLobbySignal"};
};

}
