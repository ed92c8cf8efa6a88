#pragma once
#include "doors/Map.h"
#include "wiring/Command.h"
#include "wiring/Inject.h"

class Injector;

namespace display {
class Container;
}
namespace games {
class Travel;
}
namespace model {
class IMasterControlProgram;
class LoginModel;
class ZAZSlotsPlayerModel;
struct LoadStartTime;
}
namespace service {
class IPlayerService;
class ServiceHub;
}
namespace util::statemachine {
class ZAZState;
}
namespace view {
class PopupManager;
}

namespace command::lobby {

// Takes the player from a game to its lobby: the server lets them go, the loading view appears, then the lobby.
class GameExit : public Scoped {
public:
    void leave();

private:
    void enterLeft();
    void gameLeft();
    void loadingShown();

    // The state that the game enters when the server has let the player go. None after the application has restarted; then all
    // waiting steps are dropped.
    Weak<util::statemachine::ZAZState> _left;
    Call _patience; // leaves without the server's answer after a while
    bool _isRaceOver = false; // the player was in a slots tournament, and returns from there to the map if there is one

    Inject<Injector> _injector;
    Inject<games::Travel> _travel;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    InjectOptional<model::LoadStartTime> _loadStart;
    Inject<std::vector<std::string>> _games{"availableGames"};
    Inject<signals::command::DisplayMapLobbyCommandSignal> _displayMapLobby;
    Inject<BaseSignal> _showLoading{"ShowLoadingViewSignal"}, _loadingShown{"LoadingViewLoadedSignal"},
        _displayLobby{"DisplayLobbySignal"}, _prizeWheel{"DailyPrizeWheelRequestCommandSignal"};
};

// Clears the whole screen and returns to the lobby, for a game that can't continue.
class ForceReturnToLobbyCommand : public Command {
public:
    void execute();

private:
    Inject<games::Travel> _travel;
    Inject<service::ServiceHub> _services;
    Inject<view::PopupManager> _popups;
    Inject<display::Container> _contextView{"contextView"};
    Inject<model::IMasterControlProgram> _mcp;
    Inject<std::vector<std::string>> _games{"availableGames"};
    Inject<model::LoginModel> _login;
    Inject<model::ZAZSlotsPlayerModel> _player;
    InjectOptional<service::IPlayerService> _players;
    Inject<BaseSignal> _initializeLobby{"InitializeLobbySignal"}, _loadPlayer{"LoadPlayerSignal"},
        _playerLoaded{"PlayerDataLoadedSignal"}, _showLoading{"ShowLoadingViewSignal"},
        _displayLogin{"DisplayMobileLoginViewSignal"};
};

}
