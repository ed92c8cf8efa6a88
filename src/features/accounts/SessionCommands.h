#pragma once
#include "wiring/Command.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"

namespace games {
class Travel;
}
namespace model {
class IMasterControlProgram;
class LoginModel;
class PlayerModel;
}
namespace service {
class IFacebookService;
class ILoginService;
class IQLVService;
class IViralService;
class ServiceHub;
}
namespace view {
class PopupManager;
class ViewLayerManager;
}

namespace command::session {

// Leaves the current game, after a question if the player would lose something, logs the player out and shows the login screen.
class LogoutCommand : public Command {
public:
    void execute();

private:
    void logout();
    void stayInGame();

    Inject<model::LoginModel> _login;
    Inject<model::PlayerModel> _player;
    Inject<model::IMasterControlProgram> _mcp;
    InjectOptional<service::IFacebookService> _network;
    InjectOptional<service::IViralService> _viral;
    Inject<service::IQLVService> _accounts;
    Inject<service::ILoginService> _loginService;
    Inject<service::ServiceHub> _services;
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    // Prepares the signal barriers for the next login.
    InjectOptional<std::function<void()>> _resetInitSignals{"resetInitSignals"};
    Inject<games::Travel> _travel;
    Inject<BaseSignal> _showLobby{"ShowLobbySignal"}, _hideLobby{"HideLobbySignal"},
        _displayLogin{"DisplayMobileLoginViewSignal"}, _hideLoading{"HideLoadingViewSignal"};
};

// Replaces the lobby and its views by the login screen.
class DisplayMobileLoginViewCommand : public Command {
public:
    void execute();

private:
    Inject<model::LoginModel> _login;
    Inject<view::ViewLayerManager> _layers;
};

}
