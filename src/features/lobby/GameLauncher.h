#pragma once
#include "doors/Bingo.h"
#include "doors/Blackjack.h"
#include "doors/Keno.h"
#include "doors/Slots.h"
#include "doors/VideoPoker.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"

namespace model {
class ExperimentModel;
class IGameSpecs;
class IMasterControlProgram;
class ProgressTrackerModel;
class ZAZSlotsPlayerModel;
}
namespace processes {
class ProcessManager;
}

namespace command::lobby {

// Opens games directly: for new players when the application starts, and for links.
class GameLauncher : public Object {
public:
    bool isOffered(const std::string& gameType) const;
    // Returns false if the game isn't offered, or if the player is in another. Blackjack needs a theme, the others a spec id.
    bool launch(const std::string& gameType, int32_t specId, const std::string& theme = {});
    void showLoading(double steps, double loaderUnits);

    std::string newPlayersGame() const; // a game type, or empty: the lobby
    void launchForNewPlayer(const std::string& gameType);

    // The lobby in which the player starts.
    std::string firstLobby() const;

private:
    std::string lastGamesLobby() const;
    int32_t firstSlotMachine() const;
    int32_t firstVideoPoker() const;

    Inject<std::vector<std::string>> _games{"availableGames"};
    Inject<std::string> _appVersion{"appVersion"};
    Inject<model::ExperimentModel> _experiments;
    Inject<model::IGameSpecs> _specs;
    Inject<model::IMasterControlProgram> _mcp;
    Inject<model::ProgressTrackerModel> _progress;
    Inject<model::ZAZSlotsPlayerModel> _player;
    Inject<processes::ProcessManager> _time;
    Inject<BaseSignal> _interactive{"GameInteractiveSignal"}, _showLoading{"ShowLoadingViewSignal"},
        _displayLobby{"DisplayLobbySignal"};
    Inject<signals::command::PlaySlotsCommandSignal> _playSlots{"PlaySlotsCommandSignal"};
    Inject<signals::command::SitAtThemeCommandSignal> _sitAtTheme;
    Inject<signals::command::PlayVideoPokerCommandSignal> _playVideoPoker;
    Inject<signals::command::PlayKenoCommandSignal> _playKeno;
    Inject<signals::command::PlayBingoCommandSignal> _playBingo{"PlayBingoCommandSignal"};
};

}
