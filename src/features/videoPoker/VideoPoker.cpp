#include "doors/VideoPoker.h"
#include "Kernel.h"
#include "doors/MakeView.h"
#include "games/MasterControlProgram.h"
#include "lobby/LobbyJackpots.h"
#include "lobby/SoloGames.h"
#include "lobby/ThemeService.h"
#include "videoPoker/Card.h"
#include "videoPoker/VideoPokerMediator.h"

namespace {

using dataModel::spec::VideoPokerSpec;
using model::MasterControlProgram;
using signals::command::PlayVideoPokerCommandSignal;

class VideoPokerLobbyView : public view::SoloLobbyView {
public:
    VideoPokerLobbyView()
        : SoloLobbyView("videoPokerLobbyViewLayout.json")
    {
    }
};

class VideoPokerLobbyViewMediator : public mediator::SoloLobbyMediator {
    void setupList() override
    {
        listGames<VideoPokerSpec>("images2/LobbyIcons/VideoPoker/vp_");
        for (const Ref<Tile>& tile : _lobbyPageItemData) {
            const auto spec = _specs->getSpec<VideoPokerSpec>(tile->specId());
            tile->jackpotAmount = spec->progressiveInitialAmount;
            tile->contributionRatio = spec->progressiveContributionRatio;
        }
        if (!_jackpots)
            _jackpots = _injector->make<mediator::LobbyJackpots>();
        _jackpots->follow(_lobbyPageItemData, mediator::LobbyJackpots::VideoPoker);
    }

    void onRemoveFromStage() override
    {
        SoloLobbyMediator::onRemoveFromStage();
        if (auto jackpots = std::exchange(_jackpots, nullptr))
            jackpots->dispose();
        if (_themes->currentRequest() == service::ThemeService::videoPokerPath)
            _themes->abort(); // repeated later, it would tell the server that the player has left the hand in play by then
    }

    void enter(const Tile& tile) override
    {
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
    using PlayVideoPokerCommand = command::lobby::PlayAloneCommand<view::VideoPokerView>;
    k.commands.map<PlayVideoPokerCommandSignal, PlayVideoPokerCommand>();
    k.mediators.map<view::VideoPokerView, mediator::VideoPokerMediator>();
    using VideoTemplatePayoutFrameMediator = mediator::SlotsTemplatePayoutFrameMediator;
    k.mediators.map<view::VideoTemplatePayoutFrameView, VideoTemplatePayoutFrameMediator>();
    k.injector.value(view::MakeView([] { return make<VideoPokerLobbyView>(); }), "VideoPokerLobbyView");
    k.mediators.map<VideoPokerLobbyView, VideoPokerLobbyViewMediator>();
}

}
