#pragma once
#include "doors/ActivityIndicatorSignal.h"
#include "doors/Device.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"

namespace device {
class Alerts;
class NativeLog;
class Vibration;
}
namespace display {
class Display;
class Quad;
}
namespace model {
class IGameSpecs;
class ILayoutDataModel;
class IMasterControlProgram;
class LoginModel;
class PlayerModel;
class VersionModel;
}
namespace processes {
class ProcessManager;
}
namespace service {
class GameSpecService;
class IStatsController;
class NetworkMonitorService;
class Reauthorization;
class ServiceHub;
class StatsController;
}
namespace signals {

struct DisplayMessagePopupSignal;
struct LowMemorySignal : Signal<const std::string&> { }; // free bytes

}
namespace view {
class PopupManager;
}

namespace command::startup {

// The GPU has lost all textures: darken the screen for three seconds, while they are loaded again.
class HandleContextLostCommand : public Command {
public:
    void execute();

private:
    Inject<display::Display> _display;
    Inject<signals::ActivityIndicatorSignal> _activityIndicator;
};

class DisplayNativePopupCommand : public Command {
public:
    void execute(const dataModel::NativePopupContent&);

private:
    Inject<device::Alerts> _alerts;
    Inject<signals::DisplayNativePopupCommandSignal> _show;
};

class NativeLogCommand : public Command {
public:
    void execute(const std::string& text);

private:
    Inject<device::NativeLog> _log;
};

class VibrateCommand : public Command {
public:
    void execute(int32_t milliseconds);

private:
    Inject<device::Vibration> _vibration;
};

class LowMemoryCommand : public Command {
public:
    void execute(const std::string& freeBytes);

private:
    Inject<service::IStatsController> _stats;
    Inject<std::string> _device{"deviceString"};
};

// The game server has a new release. A player in a game can continue until that game reports that it may be interrupted.
class PendingResetCommand : public Command {
public:
    void execute();

private:
    Inject<model::PlayerModel> _player;
    Inject<model::VersionModel> _versions;
};

// Logs the player in again, and returns to the lobby unless only the session has expired. If the data for a start aren't
// complete yet, asks the player to try again.
class ReloadClientCommand : public Command {
public:
    void execute();

private:
    bool mayStay() const; // where the player is, while the login is renewed
    bool hasData() const; // true if everything that a login needs is loaded
    void tryAgain();

    Inject<model::IGameSpecs> _specs;
    Inject<model::ILayoutDataModel> _layoutData;
    Inject<model::LoginModel> _login;
    Inject<service::ServiceHub> _hub;
    Inject<service::GameSpecService> _specService;
    Inject<service::Reauthorization> _reauthorization;
    Inject<view::PopupManager> _popups;
    Inject<service::NetworkMonitorService> _network;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<processes::ProcessManager> _processes;
    Inject<service::StatsController> _stats;
    Inject<signals::DisplayMessagePopupSignal> _showPopup;
    Inject<signals::DisplayNativeNetworkErrorPopupSignal> _networkError;
    Inject<BaseSignal> _reloadClient{"ReloadClientSignal"}, _reauthorized{"ReauthSuccessSignal"},
        _returnToLobby{"ForceReturnToLobbySignal"}, _initializeGame{"InitializeGameSignal"},
        _initializeAssets{"InitializeGameAssetsSignal"}, _networkLogin{"MobileFBLoginCommandSignal"},
        _loadPlayer{"LoadPlayerSignal"};
};

}
