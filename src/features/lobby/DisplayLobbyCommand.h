#pragma once
#include "display/Forward.h"
#include "doors/Map.h"
#include "lobby/GameLauncher.h"
#include "wiring/Command.h"

class Injector;

namespace games {
class Travel;
}
namespace dataModel {
struct AppLinkPendingReward;
}
namespace model {
class LoginModel;
}
namespace service {
class IDrinkStoreService;
class IViralService;
class StatsController;
}
namespace signals {
struct NativeLogSignal;
}
namespace util {
class SlotsUtil;
}
namespace view {
class PopupManager;
class ViewLayerManager;
}

namespace command::event {
class RewardNews;
}

namespace command::lobby {

// Whether a player has been in a lobby since the application started, with any account, or since a link was opened at the login
// screen.
struct LobbyVisits : Object {
    bool hasEntered = false;
};

// Shows the lobbies, one at a time.
class LobbyPlace : public Scoped {
public:
    void show(Ref<display::DisplayObject> lobby); // the previous lobby stays until the loading view covers it

private:
    void postConstruct() override;
    bool isLoaded() const;
    bool isBeingCovered() const;
    void remove();

    Weak<display::DisplayObject> _lobby;
    Inject<view::ViewLayerManager> _layers;
    Inject<BaseSignal> _hideLobby{"HideLobbySignal"}, _covered{"LoadingViewLoadedSignal"};
};

// Rewards that DisplayLobbyCommand opens: finished challenges each time, daily gifts and links that have opened the game only on
// the first entry. Links that arrive later are followed at once.
class EntryRewards : public Object {
public:
    void openChallenges(); // only those that weren't shown yet
    void openSubscriptions(); // daily gifts; also called for each map
    bool followAppLinks(); // true: a link leads into a game

private:
    bool follow(const dataModel::AppLinkPendingReward&);
    bool isOpenMachine(int32_t specId) const;

    Inject<GameLauncher> _games;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<event::RewardNews> _news;
    Inject<util::SlotsUtil> _machines;
    Inject<view::PopupManager> _popups;
    Inject<std::string> _product{"product"};
    Inject<BaseSignal> _hideLoading{"HideLoadingViewSignal"};
    InjectOptional<service::IViralService> _viral;
};

// Chooses and opens the player's lobby: at the start, after each game, and after a forced return.
class DisplayLobbyCommand : public Command {
public:
    void execute();

private:
    std::string chooseLobby() const;
    void createLobby();
    bool enter(); // the first time; true: a game opens instead

    bool _isCreated = false, _wasInLobby = false;
    Inject<GameLauncher> _launcher;
    Inject<EntryRewards> _rewards;
    Inject<LobbyVisits> _visits;
    Inject<LobbyPlace> _place;
    Inject<games::Travel> _travel;
    Inject<Injector> _injector;
    Inject<std::vector<std::string>> _games{"availableGames"};
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::LoginModel> _login;
    Inject<model::ProgressTrackerModel> _progress;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<service::StatsController> _stats;
    Inject<signals::NativeLogSignal> _nativeLog;
    InjectOptional<service::IDrinkStoreService> _drinks;
    Inject<signals::command::DisplayMapLobbyCommandSignal> _displayMapLobby;
    Inject<BaseSignal> _displayLobby{"DisplayLobbySignal"}, _hideLogin{"HideLoginSignal"}, _getTheme{"GetTournamentThemeSignal"},
        _themeUpdated{"UpdatedTournamentThemeSignal"}, _showLoading{"ShowLoadingViewSignal"},
        _prizeWheel{"DailyPrizeWheelRequestCommandSignal"};
};

}
