#include "doors/VideoPoker.h"
#include "Kernel.h"
#include "core/ProgressTrackerModel.h"
#include "doors/MakeView.h"
#include "games/MasterControlProgram.h"
#include "lobby/LobbyGridViewMediator2.h"
#include "lobby/LobbyJackpots.h"
#include "lobby/ThemeService.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/IGameSpecs.h"
#include "videoPoker/Card.h"
#include "videoPoker/VideoPokerMediator.h"
#include "view/ViewLayerManager.h"

namespace {

using dataModel::spec::VideoPokerSpec;
using model::MasterControlProgram;
using signals::command::PlayVideoPokerCommandSignal;

class VideoPokerLobbyView : public view::LobbyGridView2 {
public:
    VideoPokerLobbyView()
        : LobbyGridView2("videoPokerLobbyViewLayout.json")
    {
        _showActivity = false;
    }
};

class VideoPokerLobbyViewMediator : public mediator::LobbyGridViewMediator2 {
    void viewLoaded() override { view().setAlpha(0); }
    void lobbyLayoutComplete() override { localProcessManager().tweens.add("fadeIn", Tween::to(view(), 1, {{"alpha", 1}})); }

    void setupList() override
    {
        _lobbyPageItemData.clear();
        for (const auto& spec : _specs->getSpecs<VideoPokerSpec>()) {
            auto tile = make<Tile>();
            tile->setTheme(spec->theme, spec->id, spec->id, spec->getThemeName());
            tile->minLevel = spec->minLevel;
            tile->locked = _player->isSpecLocked(spec->id, spec->minLevel);
            tile->lobbyIcon = "images2/LobbyIcons/VideoPoker/vp_" + spec->theme + ".png";
            tile->isActive = true;
            tile->jackpotAmount = spec->progressiveInitialAmount;
            tile->contributionRatio = spec->progressiveContributionRatio;
            tile->onClick = bind(&VideoPokerLobbyViewMediator::open);
            _lobbyPageItemData.push_back(std::move(tile));
        }
        std::ranges::stable_sort(_lobbyPageItemData, sortByLevel);
        if (!_jackpots)
            _jackpots = _injector->make<mediator::LobbyJackpots>();
        _jackpots->follow(_lobbyPageItemData, mediator::LobbyJackpots::VideoPoker);
    }

    void onRemoveFromStage() override
    {
        LobbyGridViewMediator2::onRemoveFromStage();
        if (auto jackpots = std::exchange(_jackpots, nullptr))
            jackpots->dispose();
    }

    void open(Tile& tile)
    {
        if (tile.locked)
            return promptForUnlockPurchase(tile);
        const auto* states = _themes->videoPokerThemeStateModels();
        const auto known = states ? states->find(tile.specId()) : decltype(states->end())();
        _game->themeState = states && known != states->end() ? known->second : nullptr;
        _mcp->setState(MasterControlProgram::STATE_VIDEOPOKER_GAME);
        _play->dispatch(tile.specId());
    }

    Ref<mediator::LobbyJackpots> _jackpots;
    Inject<Injector> _injector;
    Inject<model::SimpleGameModel> _game;
    Inject<PlayVideoPokerCommandSignal> _play;
    Inject<service::ThemeService> _themes;
};

class PlayVideoPokerCommand : public Command {
public:
    void execute(int specId)
    {
        stay();
        _progress->resetProgress(model::ProgressTrackerData::TOTAL_PROGRESS_VIDEOPOKER);
        listenOnce(*_loadingShown, [this, specId] {
            _layers->layerAddChild(view::Layer::GAME, make<view::VideoPokerView>(specId));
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

void installVideoPoker(Kernel& k)
{
    k.classes.add<VideoPokerSpec, dataModel::spec::VideoPokerPaytableEntry, dataModel::DealResponse, dataModel::DrawResponse>();
    k.classes.add<ui::controls::Card, ui::controls::CardBackVP, ui::controls::CardFrontVP>();
    k.injector.singleton<model::SimpleGameModel>();
    k.injector.singleton<service::VideoPokerDealt>("VideoPokerDealResponse");
    k.injector.singleton<service::VideoPokerDrawn>("VideoPokerDrawResponse");
    k.injector.singleton<service::VideoPokerFailed>("VideoPokerFailureResponse");
    k.injector.bind<service::IVideoPokerService, service::VideoPokerService>();
    k.commands.map<PlayVideoPokerCommandSignal, PlayVideoPokerCommand>();
    k.mediators.map<view::VideoPokerView, mediator::VideoPokerMediator>();
    k.mediators.map<view::VideoTemplatePayoutFrameView, mediator::VideoTemplatePayoutFrameMediator>();
    k.injector.value(view::MakeView([] { return make<VideoPokerLobbyView>(); }), "VideoPokerLobbyView");
    k.mediators.map<VideoPokerLobbyView, VideoPokerLobbyViewMediator>();
}

}
