#pragma once
#include "doors/Celebrations.h"
#include "machines/SlotMachineSpec.h"
#include "view/BaseViewMediator.h"

namespace model {
class IMasterControlProgram;
class LoginModel;
class ProgressTrackerModel;
class SlotsBankModel;
}
namespace service {
class ISlotsService;
class IStatsController;
}
namespace ui::controls {
class LocLabel;
}

namespace view {

// The machine's own picture, which covers the screen while the machine loads.
class SlotsSplashView : public BaseView {
public:
    static constexpr const char* NAME = "SlotsSplashView";
    SlotsSplashView(const dataModel::spec::SlotMachineSpec&, std::string layout);
    const dataModel::spec::SlotMachineSpec& slotMachineSpec() const { return *_machine; }

private:
    const Ref<const dataModel::spec::SlotMachineSpec> _machine;
};

}

namespace mediator {

// Fades the splash out when the machine is ready and the splash has been shown long enough. After 30 seconds the player can
// cancel.
class SlotsSplashViewMediator : public ViewMediatorOf<view::SlotsSplashView> {
private:
    void onAddedToStage() override;
    void layoutComplete() override;
    void tick();
    void showProgress(double done, double all);
    void fillLabels();
    void fadeToGame();
    void offerCancel();
    void cancel();

    bool _slotsViewLoaded = false, _isFading = false;
    int _secondsDisplayed = 0;
    Call _ticks;
    ui::controls::LocLabel* _progressLabel = nullptr;
    view::Stage _stage; // news wait until the player sees the machine

    Inject<model::SlotsBankModel> _bank;
    Inject<view::ICelebrations> _celebrations;
    Inject<model::LoginModel> _login;
    Inject<model::ProgressTrackerModel> _progress;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<service::ISlotsService> _slots;
    Inject<service::IStatsController> _stats;
    Inject<BaseSignal> _hideLoading{"HideLoadingViewSignal"}, _returnToLobby{"ForceReturnToLobbySignal"};
};

}
