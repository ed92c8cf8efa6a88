#pragma once
#include "doors/ActivityIndicatorSignal.h"
#include "doors/Blackjack.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"

class Injector;

namespace device {
class MemoryWatch;
}
namespace display {
class Container;
}
namespace model {
class IGameSpecs;
class IMasterControlProgram;
class LoginModel;
class PlayerEventModel;
class PlayerModel;
class PreloaderProgressTracker;
struct IsInteractive;
}
namespace processes {
class ElapsedTimer;
}
namespace service {
class StatsController;
}
namespace signals {
struct NativeLogSignal;
}
namespace util {
class ErrorManager;
}
namespace view {
class IInterstitialManager;
class PopupManager;
class ViewLayerManager;
}

namespace command::startup {

// Opens the views that belong to all lobbies, then the lobby itself, or the tournament that the player is still in. The features
// register these views by name.
class InitializeLobbyCommand : public Command {
public:
    void execute();

private:
    void show(const char* layer, std::string_view view);
    bool isAtTournament() const;

    Inject<Injector> _injector;
    Inject<view::ViewLayerManager> _layers;
    Inject<model::PlayerModel> _player;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::PlayerEventModel> _events;
    InjectOptional<view::IInterstitialManager> _interstitials;
    Inject<signals::command::SitAtTournamentTableCommandSignal> _sitAtTournament;
    Inject<BaseSignal> _hideLogin{"HideLoginSignal"}, _displayLobby{"DisplayLobbySignal"};
};

// Removes the splash screen as soon as the first screen can be used. Lobbies dispatch the signal each time they open.
class HandleMobileGameInteractiveCommand : public Command {
public:
    void execute();

private:
    Inject<util::ErrorManager> _errors;
    Inject<model::IsInteractive> _isInteractive;
    Inject<display::Container> _root{"DisplayRoot"};
    Inject<signals::ActivityIndicatorSignal> _activityIndicator;
    Inject<device::MemoryWatch> _memory;
    Inject<signals::NativeLogSignal> _nativeLog;
    Inject<model::PreloaderProgressTracker> _preloader;
    Inject<service::StatsController> _stats;
    Inject<model::LoginModel> _login;
    Inject<processes::ElapsedTimer> _loadTimer{"loadTimer"};
};

class ShowMobileLoadingViewCommand : public Command {
public:
    void execute();

private:
    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    Inject<model::IsInteractive> _isInteractive;
    Inject<BaseSignal> _loaded{"LoadingViewLoadedSignal"};
};

// Removes the loading view. If it isn't loaded yet, waits for that first.
class HideMobileLoadingViewCommand : public Command {
public:
    void execute();

private:
    void hide();

    Inject<view::PopupManager> _popups;
    Inject<view::ViewLayerManager> _layers;
    Inject<model::IsInteractive> _isInteractive;
    Inject<BaseSignal> _hideLoadingView{"HideLoadingViewSignal"};
};

// Builds for the web know them by these names.
using ShowLoadingViewCommand = ShowMobileLoadingViewCommand;
using HideLoadingViewCommand = HideMobileLoadingViewCommand;

}
