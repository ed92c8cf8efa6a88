#pragma once
#include "celebrations/SlotsTemplatePayoutFrameView.h"
#include "doors/Celebrations.h"
#include "keno/KenoBoard.h"
#include "keno/KenoService.h"
#include "keno/KenoView.h"
#include "view/BaseViewMediator.h"
#include <optional>

namespace model {
class IDrinksModel;
class IMasterControlProgram;
class ZAZSlotsPlayerModel;
}
namespace signals {
struct DisplayMessagePopupSignal;
struct ResponsibleGamingDisplaySignal;
}
namespace view {
class PopupManager;
class ViewLayerManager;
}

namespace mediator {

// Runs a keno game: marking numbers, betting and showing the draw.
class KenoMediator : public ViewMediatorOf<view::KenoView> {
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onKeyUp(const display::KeyEvent&) override;

    // Marks and bets
    void touched(int number);
    void clearAll();
    void clearDraw();
    void pickQuickly();
    void raiseBet();
    void showBet();
    void showPaytable();
    void show(int number, const char* look);
    void enable(bool isEnabled);

    // The draw
    void play();
    void drawn(const dataModel::KenoDrawResponse&);
    const char* ballTexture(size_t ball) const;
    void dropBall(size_t ball);
    void landed(size_t ball);
    void showCaught(size_t count);
    void hideCaught();
    void lightLine(int caught);
    void finish();
    void celebrate(const dataModel::KenoDrawResponse&);
    void book(const dataModel::KenoDrawResponse&);
    void failed(const std::string& message);
    void leave();
    void playSound(const std::string& name);

    std::optional<model::KenoBoard> _board;
    std::vector<int32_t> _quickPicks;
    Ref<const dataModel::KenoDrawResponse> _draw; // shown on the board; null after clearDraw()
    bool _isEnabled = false, _isAsking = false;
    view::Stage _stage; // held while the controls are disabled
    Ref<view::SlotsTemplatePayoutFrameView> _frame;

    Inject<view::ICelebrations> _celebrations;
    Inject<model::IDrinksModel> _drinks;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::IKenoService> _service;
    Inject<service::KenoDrawn> _drawn{"KenoDrawResponse"};
    Inject<service::KenoFailed> _failed{"KenoFailureResponse"};
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::ResponsibleGamingDisplaySignal> _showLimit;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    Inject<BaseSignal> _shop{"DisplayGiftShopDialogViewSignal"}, _xp{"BAMSignal"}, _leaveTable{"LeaveTableCommandSignal"},
        _showLoading{"ShowLoadingViewSignal"}, _hideLoading{"HideLoadingViewSignal"}, _loadingShown{"LoadingViewLoadedSignal"},
        _displayLobby{"DisplayLobbySignal"};
};

}
