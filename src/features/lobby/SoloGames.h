#pragma once
#include "core/ProgressTrackerModel.h"
#include "lobby/LobbyGridViewMediator2.h"
#include "records/IGameSpecs.h"
#include "server/LoginModel.h"
#include "view/ViewLayerManager.h"
#include "wiring/Command.h"

// Shared by the games that are played alone, without other players: a lobby with a row of machines, and the command that opens
// one.

namespace view {

// A game's name in the player's language. Without a translation it is the one in its spec.
std::string nameOfGame(int32_t id, const std::string& themeName);

class SoloLobbyView : public LobbyGridView2 {
public:
    explicit SoloLobbyView(std::string viewLayoutUrl);
};

}

namespace mediator {

// Sorts the tiles by level and centres them.
class SoloLobbyMediator : public LobbyGridViewMediator2 {
protected:
    template <class Spec> void listGames(const std::string& icons) // URLs of icons begin with `icons`, followed by the theme
    {
        _lobbyPageItemData.clear();
        for (const auto& spec : _specs->getSpecs<Spec>())
            add(spec->id, spec->theme, spec->getThemeName(), spec->minLevel, icons);
        std::ranges::stable_sort(_lobbyPageItemData, sortByLevel);
    }
    virtual void enter(const Tile&) = 0; // called when the machine isn't locked

private:
    void viewLoaded() override;
    void lobbyLayoutComplete() override;
    void updatePageData(bool force) override;
    void add(int32_t id, const std::string& theme, const std::string& name, int32_t minLevel, const std::string& icons);
    void open(Tile&);
};

}

namespace command::lobby {

// Replaces the lobby with the game, behind the loading view.
template <class View> class PlayAloneCommand : public Command {
public:
    void execute(int specId)
    {
        stay();
        listenOnce(_login->onLogout, &PlayAloneCommand::finish);
        listenOnce(*_returnToLobby, &PlayAloneCommand::finish); // the loading view then covers the way to the lobby
        _progress->resetProgress(model::ProgressTrackerData::TOTAL_PROGRESS_VIDEOPOKER);
        listenOnce(*_loadingShown, [this, specId] {
            _layers->layerAddChild(view::Layer::GAME, make<View>(specId));
            finish();
        });
        _hideLobby->dispatch();
        _showLoading->dispatch(); // at the first start there is no lobby that would do it
    }

private:
    Inject<model::LoginModel> _login;
    Inject<model::ProgressTrackerModel> _progress;
    Inject<view::ViewLayerManager> _layers;
    Inject<BaseSignal> _hideLobby{"HideLobbySignal"}, _loadingShown{"LoadingViewLoadedSignal"},
        _returnToLobby{"ForceReturnToLobbySignal"}, _showLoading{"ShowLoadingViewSignal"};
};

}
