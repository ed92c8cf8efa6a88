#pragma once
#include "settings/SettingsView.h"
#include "view/BaseViewMediator.h"

class Injector;

namespace model {
class ExperimentModel;
}
namespace service {
class IPlayerService;
}
namespace signals {
struct DisplayMessagePopupSignal;
}
namespace view {
class PopupManager;
}

namespace mediator {

// The settings are saved when the panel closes; only the news by e-mail are changed at once.
class SettingsViewMediator : public ViewMediatorOf<view::SettingsView> {
    void registerListeners() override;
    void layoutComplete() override;
    void onKeyUp(const display::KeyEvent&) override;

    void fill();
    template <class F> void addToggle(const char* id, F value, Callback<> changed = {});
    void showToggle(const char* id, bool isOn);
    void playClick();
    void close();
    void openAndClose(const char* dialog);
    void openAndClose(const Ref<display::DisplayObject>& dialog);
    std::string language() const;

    std::vector<std::function<void()>> _toggles; // each shows its value

    Inject<std::string> _appVersion{"appVersion"};
    InjectOptional<std::string> _appStoreVersion{"appStoreVersion"};
    Inject<model::PlayerModel> _player;
    Inject<model::ExperimentModel> _experiments;
    Inject<service::IPlayerService> _service;
    Inject<view::PopupManager> _popups;
    InjectOptional<sounds::ISoundManager> _sounds;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<BaseSignal> _logout{"LogoutSignal"}, _playerDataLoaded{"PlayerDataLoadedSignal"},
        _leaveTable{"LeaveTableRequestedSignal"};
};

}
