#include "lobby/LobbyViewMediator.h"
#include "core/IStatsController.h"
#include "doors/Ads.h"
#include "doors/Challenges.h"
#include "doors/MakeView.h"
#include "doors/Offers.h"
#include "games/MasterControlProgram.h"
#include "lobby/LoadStartTime.h"
#include "player/PlayerModel.h"
#include "records/ActiveExperiments.h"
#include "records/IDelayedEvent.h"
#include "server/DelayedEventsModel.h"
#include "server/ExperimentModel.h"
#include "time/Tween.h"
#include "view/OfferedViews.h"
#include "view/ViewLayerManager.h"
#include "wiring/Injector.h"

namespace mediator {

using model::MasterControlProgram;

namespace {

constexpr const char *fadingLobby = "hideCurrentViewTween", *topLobby = "LobbyMainView";

// The lobby views, which their features register by these names.
const std::pair<const char*, const char*> lobbies[] = {
    {MasterControlProgram::STATE_TOP_LOBBY, topLobby},
    {MasterControlProgram::STATE_SLOTS_LOBBY, "LobbySlotsView2"},
    {MasterControlProgram::STATE_BLACKJACK_LOBBY, "LobbyMapView2"},
    {MasterControlProgram::STATE_POKER_LOBBY, "PokerLobbyView"},
    {MasterControlProgram::STATE_VIDEOPOKER_LOBBY, "VideoPokerLobbyView"},
    {MasterControlProgram::STATE_BINGO_LOBBY, "BingoLobbyView"},
    {MasterControlProgram::STATE_KENO_LOBBY, "KenoLobbyView"},
};

constexpr const char* tunes[] = {"promenadeMusic", "quayMusic"}; // of the sound list

}

void LobbyViewMediator::registerListeners()
{
    for (const auto& [state, lobby] : lobbies) {
        if (auto* entered = _mcp->getStateEnteredSignalByName(state))
            listen(*entered, &LobbyViewMediator::changeLobby);
    }
    listen(*_hideLobby, &LobbyViewMediator::hideLobby);
}

void LobbyViewMediator::layoutComplete()
{
    changeLobby();
    playMusic();
    const double loading = now() - (_loadStart ? _loadStart->time : 0);
    _stats->event({"Lobby", "load", "elapsed", "", "timer"}, toUint32(loading * 1000));
    _floor = _injector->make<LobbyFloor>(view());
    _floor->start();
    _builtAt = now();
    reveal();
}

// The lobby stays covered until there is something to see: on a slow device, its parts take seconds.
void LobbyViewMediator::reveal()
{
    constexpr double longestWait = 3; // seconds; a picture may be missing
    if (!isPainted() && now() < _builtAt + longestWait) {
        _revealing = afterFrames(1, &LobbyViewMediator::reveal);
        return;
    }
    _gameInteractive->dispatch();
    _hideLoading->dispatch();
    offerDialogs();
}

bool LobbyViewMediator::isPainted() const
{
    const auto* layer = view().getLayer(view::LobbyView::LOBBY);
    const int last = layer->numChildren() - 1;
    const auto* lobby = last < 0 ? nullptr : dynamic_cast<const view::BaseView*>(layer->childAt(last));
    return (!lobby || lobby->isLoaded()) && _floor->isPainted();
}

void LobbyViewMediator::onRemoveFromStage()
{
    if (auto floor = std::exchange(_floor, nullptr))
        floor->dispose();
    _sounds->stopBackgroundFx();
    _sounds->stopMusic();
}

void LobbyViewMediator::changeLobby()
{
    if (_mcp->currentState() == _state)
        return playMusic(); // the player has turned back before a machine
    _state = _mcp->currentState();
    localProcessManager().tweens.complete(fadingLobby, Animation::Fire); // removes a lobby that is still fading out
    auto* layer = view().getLayer(view::LobbyView::LOBBY);
    if (layer->numChildren() > 0)
        fadeOut(*layer->childAt(0));
    if (hasOwnMusic())
        _sounds->stopMusic();
    _delayedEvents->processDelayedEvents(dataModel::event::FLAG_SWITCH_LOBBY);

    if (const auto made = view::makeOffered(*_injector, lobbyOf(_state)))
        layer->addChild(made);
}

const char* LobbyViewMediator::lobbyOf(std::string_view state)
{
    const auto* known = std::ranges::find_if(lobbies, [&](const auto& each) { return each.first == state; });
    return known != std::end(lobbies) ? known->second : topLobby;
}

void LobbyViewMediator::fadeOut(display::DisplayObject& lobby)
{
    lobby.setTouchable(false);
    auto gone = bind([this, lobby = Weak(&lobby)](Animation&) {
        if (lobby)
            lobby->removeFromParent(true); // this may end its music
        playMusic();
    });
    localProcessManager().tweens.add(fadingLobby, Tween::to(lobby, 1, {{"alpha", 0}}, {.onComplete = gone}));
}

bool LobbyViewMediator::hasOwnMusic() const
{
    return _state == MasterControlProgram::STATE_BINGO_LOBBY || _state == MasterControlProgram::STATE_POKER_LOBBY;
}

void LobbyViewMediator::playMusic()
{
    if (hasOwnMusic() || _mcp->currentState() != _state) // the player is entering a game
        return;
    const auto& music = _sounds->lists().musicList;
    for (const char* tune : tunes) {
        if (const auto* known = music.find(tune); known && *known && _sounds->getTrackBySoundId((*known)->url))
            return;
    }
    _sounds->stopMusic();
    _sounds->stopBackgroundFx();
    _sounds->playMusicFromList(tunes[random().whole(0, std::size(tunes) - 1)]);
    _sounds->startBackgroundFx();
}

void LobbyViewMediator::hideLobby(bool withoutLoadingView)
{
    view().setTouchable(false); // until it has gone, a tap would still open a game, even after a logout
    if (_revealing.isPending()) { // a game opens before the lobby was visible
        _revealing.cancel();
        _gameInteractive->dispatch();
    }
    listenOnce(*_loadingViewLoaded, [this] { _layers->layerRemoveChild(view::Layer::GAME, view(), true); });
    if (!withoutLoadingView)
        _showLoading->dispatch();
}

void LobbyViewMediator::offerDialogs()
{
    constexpr int firstOfferLevel = 5;
    if (_campaigns) {
        _campaigns->init();
        _campaigns->requestHandOffTickets();
    }
    if (!_interstitials)
        return;
    if (_player->level() >= firstOfferLevel)
        _interstitials->greet("crossPromo");
    if (_experiments->has(enums::ActiveExperiments::DAILY_CHALLENGES_ON) && _challenge && _challenge->numCompleted() == 0)
        _interstitials->greet("dailyChallenge");
}

}
