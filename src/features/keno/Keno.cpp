#include "doors/Keno.h"
#include "Kernel.h"
#include "core/ProgressTrackerModel.h"
#include "doors/MakeView.h"
#include "games/MasterControlProgram.h"
#include "keno/KenoMediator.h"
#include "lobby/LobbyGridViewMediator2.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "view/ViewLayerManager.h"

namespace {

using dataModel::spec::KenoSpec;
using model::MasterControlProgram;
using signals::command::PlayKenoCommandSignal;

class KenoLobbyView : public view::LobbyGridView2 {
public:
    KenoLobbyView()
        : LobbyGridView2("kenoLobbyViewLayout.json")
    {
        _showActivity = false;
    }
};

class KenoLobbyViewMediator : public mediator::LobbyGridViewMediator2 {
    void viewLoaded() override { view().setAlpha(0); }
    void lobbyLayoutComplete() override { localProcessManager().tweens.add("fadeIn", Tween::to(view(), 1, {{"alpha", 1}})); }

    void setupList() override
    {
        _lobbyPageItemData.clear();
        for (const auto& spec : _specs->getSpecs<KenoSpec>()) {
            auto tile = make<Tile>();
            tile->setTheme(spec->theme, spec->id, spec->id, spec->getThemeName());
            tile->minLevel = spec->minLevel;
            tile->locked = _player->isSpecLocked(spec->id, spec->minLevel);
            tile->lobbyIcon = "images2/LobbyIcons/Keno/keno_" + spec->theme + ".png";
            tile->isActive = true;
            tile->onClick = bind(&KenoLobbyViewMediator::open);
            _lobbyPageItemData.push_back(std::move(tile));
        }
        std::ranges::stable_sort(_lobbyPageItemData, sortByLevel);
    }

    void open(Tile& tile)
    {
        if (tile.locked)
            return promptForUnlockPurchase(tile);
        _mcp->setState(MasterControlProgram::STATE_KENO_GAME);
        _play->dispatch(tile.specId());
    }

    Inject<PlayKenoCommandSignal> _play;
};

class PlayKenoCommand : public Command {
public:
    void execute(int specId)
    {
        stay();
        _progress->resetProgress(model::ProgressTrackerData::TOTAL_PROGRESS_VIDEOPOKER);
        listenOnce(*_loadingShown, [this, specId] {
            _layers->layerAddChild(view::Layer::GAME, make<view::KenoView>(specId));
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

namespace features {

void installKeno(Kernel& k)
{
    k.classes.add<KenoSpec, dataModel::KenoDrawResponse>();
    k.injector.singleton<service::KenoDrawn>("KenoDrawResponse");
    k.injector.singleton<service::KenoFailed>("KenoFailureResponse");
    k.injector.bind<service::IKenoService, service::KenoService>();
    k.commands.map<PlayKenoCommandSignal, PlayKenoCommand>();
    k.mediators.map<view::KenoView, mediator::KenoMediator>();
    k.injector.value(view::MakeView([] { return make<KenoLobbyView>(); }), "KenoLobbyView");
    k.mediators.map<KenoLobbyView, KenoLobbyViewMediator>();
}

}
