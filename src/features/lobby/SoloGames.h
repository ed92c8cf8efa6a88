#pragma once
#include "core/ProgressTrackerModel.h"
#include "lobby/LobbyGridViewMediator2.h"
#include "records/IGameSpecs.h"
#include "view/ViewLayerManager.h"
#include "wiring/Command.h"

// What the games have in common that are played alone against the house: a lobby with a row of tables, and the way to them.

namespace view {

class SoloLobbyView : public LobbyGridView2 {
public:
    explicit SoloLobbyView(std::string viewLayoutUrl);
};

}

namespace mediator {

// The lowest level stands first, and the tiles in the middle, however few they are.
class SoloLobbyMediator : public LobbyGridViewMediator2 {
protected:
    template <class Spec> void listGames(const std::string& icons) // and the theme
    {
        _lobbyPageItemData.clear();
        for (const auto& spec : _specs->getSpecs<Spec>())
            add(spec->id, spec->theme, spec->getThemeName(), spec->minLevel, icons);
        std::ranges::stable_sort(_lobbyPageItemData, sortByLevel);
    }
    virtual void enter(const Tile&) = 0; // the player may

private:
    void viewLoaded() override;
    void lobbyLayoutComplete() override;
    void updatePageData(bool force) override;
    void add(int32_t id, const std::string& theme, const std::string& name, int32_t minLevel, const std::string& icons);
    void open(Tile&);
};

}

namespace command::lobby {

// Puts the game in the place of its lobby, under the cover of the loading screen.
template <class View> class PlayAloneCommand : public Command {
public:
    void execute(int specId)
    {
        stay();
        _progress->resetProgress(model::ProgressTrackerData::TOTAL_PROGRESS_VIDEOPOKER);
        listenOnce(*_loadingShown, [this, specId] {
            _layers->layerAddChild(view::Layer::GAME, make<View>(specId));
            finish();
        });
        _hideLobby->dispatch();
    }

private:
    Inject<model::ProgressTrackerModel> _progress;
    Inject<view::ViewLayerManager> _layers;
    Inject<BaseSignal> _hideLobby{"HideLobbySignal"}, _loadingShown{"LoadingViewLoadedSignal"};
};

}
