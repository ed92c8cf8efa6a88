#pragma once
#include "view/BaseDialog2ViewMediator.h"

class Injector;

namespace dataModel {
struct PlayerSettingsData;
}

namespace device {
class Browser;
class LifeCycle;
}
namespace model {
class ExperimentModel;
}
namespace signals {

struct DisplayMessagePopupSignal;
struct SetEmailOptInCommandSignal : Signal<bool> { }; // true: the player wants the newsletter

}
namespace util::i18n {
class I18NManager;
}
namespace view {
class PopupManager;
}

namespace mediator {

// The player's settings, and the logout. Changed settings are saved when the dialog closes, before a logout, and when the whole
// game closes. Only the newsletter by email is changed at once.
class SettingsViewMediator : public BaseDialog2ViewMediator {
    void registerListeners() override;
    void layoutComplete() override;
    void onDialogRemoveFromStage() override { save(); } // also if the game closes it, for example on the way to the lobby
    void onKeyUp(const display::KeyEvent&) override;

    void fill();
    template <class F> void addToggle(const char* id, F value, Callback<> changed = {});
    void showToggle(const char* id, bool isOn);
    void chose(bool dataModel::PlayerSettingsData::*field);
    void save();
    void openAndClose(const char* dialog);
    std::string language() const;

    std::vector<std::function<void()>> _toggles; // each function shows the current value of a toggle
    std::vector<std::pair<bool dataModel::PlayerSettingsData::*, bool>> _chosen; // to be saved

    Inject<std::string> _appVersion{"appVersion"};
    InjectOptional<std::string> _appStoreVersion{"appStoreVersion"}, _partnerPage{"gameAccountPromoURL"};
    Inject<device::Browser> _browser;
    Inject<device::LifeCycle> _life;
    Inject<model::PlayerModel> _player;
    Inject<model::ExperimentModel> _experiments;
    Inject<util::i18n::I18NManager> _texts;
    Inject<view::PopupManager> _popups;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::SetEmailOptInCommandSignal> _optIn;
    Inject<BaseSignal> _logout{"LogoutSignal"}, _playerDataLoaded{"PlayerDataLoadedSignal"},
        _leaveTable{"LeaveTableRequestedSignal"}, _save{"SaveSettingsSignal"};
};

}
