#pragma once
#include "hud/HUD.h"
#include "view/BaseViewMediator.h"

class Injector;

namespace device {
class Clipboard;
class Window;
}
namespace model {
class ConsoleModel;
class ExperimentModel;
class IMasterControlProgram;
class ZAZSlotsPlayerModel;
}
namespace service {
class IPlayerService;
class ServiceHub;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace view {
class IInterstitialManager;
class PopupManager;
}

namespace mediator {

namespace hud {
class Balances;
class Drinks;
class HudPart;
class Notices;
class Panels;
}

// Adapts the HUD to the current state. Each part of the bar has its own class.
class HUDMediator : public ViewMediatorOf<view::HUD> {
    void viewLoaded() override;
    void registerListeners() override;
    void layoutComplete() override;
    void onRemoveFromStage() override;
    void onKeyUp(const display::KeyEvent&) override;

    void onChangeState();
    void updateBackButton();
    void onBackButtonClick(ui::controls::ZAZButton* pressed);
    void backToLobbyTasks();
    void resetPlayerChips();
    void skipTutorialDialog();
    void doSkip();
    void setContentShown(const std::string& controlId, bool isShown);
    void copyDiagnostics();
    void updateXp();

    std::vector<Ref<hud::HudPart>> _parts;
    Ref<hud::Balances> _balances;
    Ref<hud::Drinks> _drinks;
    Ref<hud::Notices> _notices;
    Ref<hud::Panels> _panels;

    Inject<Injector> _injector;
    Inject<std::vector<std::string>> _games{"availableGames"};
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ConsoleModel> _console;
    Inject<service::IPlayerService> _players;
    Inject<service::ServiceHub> _services;
    Inject<device::Window> _window;
    Inject<device::Clipboard> _clipboard;
    Inject<view::PopupManager> _popups;
    InjectOptional<view::IInterstitialManager> _interstitials;
    Inject<sounds::ISoundManager> _sounds;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _hideContent{"HideHudContentSignal"}, _showContent{"ShowHudContentSignal"};
};

}
