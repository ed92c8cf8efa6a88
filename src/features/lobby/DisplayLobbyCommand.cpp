#include "lobby/DisplayLobbyCommand.h"
#include "core/ProgressTrackerModel.h"
#include "doors/Device.h"
#include "doors/Drinks.h"
#include "doors/Sharing.h"
#include "games/MasterControlProgram.h"
#include "games/Travel.h"
#include "lobby/LobbyUtil.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/GameType.h"
#include "records/IGameSpecs.h"
#include "server/LoginModel.h"
#include "server/StatsController.h"
#include "view/BaseView.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace command::lobby {

using model::MasterControlProgram;
using model::ProgressTrackerData;
namespace LobbyUtil = util::LobbyUtil;

// A loaded lobby removes itself. This listener removes one that is still loading.
void LobbyPlace::postConstruct()
{
    listen(*_hideLobby, [this] {
        if (!isLoaded())
            remove();
    });
}

void LobbyPlace::show(Ref<display::DisplayObject> lobby)
{
    if (isLoaded() && isBeingCovered()) {
        listenOnce(*_covered, [before = _lobby] {
            if (before)
                before->removeFromParent(true);
        });
    } else
        remove();
    _lobby = lobby.get();
    _layers->layerAddChild(view::Layer::GAME, std::move(lobby));
}

bool LobbyPlace::isLoaded() const
{
    const auto* view = dynamic_cast<const view::BaseView*>(_lobby.get());
    return view && view->isLoaded();
}

bool LobbyPlace::isBeingCovered() const
{
    const auto* loading = dynamic_cast<view::BaseView*>(_layers->layerGetChildByName(view::Layer::OVERLAY, "LoadingView"));
    return loading && !loading->isLoaded();
}

void LobbyPlace::remove()
{
    if (_lobby)
        _lobby->removeFromParent(true);
}

void DisplayLobbyCommand::execute()
{
    if (_travel->goOn())
        return;
    _progress->resetProgress(ProgressTrackerData::TOTAL_PROGRESS_LOBBY);
    if (const dataModel::PlayerIdentity* identity = _player->identity())
        _nativeLog->dispatch(identity->userId);
    _hideLogin->dispatch();
    if (const std::string lobby = chooseLobby(); lobby != _mcp->currentState())
        _mcp->setState(lobby);
    _wasInLobby = _mcp->isCurrentStateLobby();

    if (!_specs->hasTournamentSpecs() || !_getTheme->hasListeners()) {
        createLobby();
        return;
    }
    stay();
    listenOnce(*_displayLobby, &DisplayLobbyCommand::finish); // the next command takes over
    listenOnce(_login->onLogout, &DisplayLobbyCommand::finish);
    constexpr double patience = 5; // seconds; then the lobby opens without tournaments
    listenOnce(*_themeUpdated, &DisplayLobbyCommand::createLobby);
    later(patience, &DisplayLobbyCommand::createLobby);
    _showLoading->dispatch();
    _getTheme->dispatch();
}

std::string DisplayLobbyCommand::chooseLobby() const
{
    const std::string lobby = LobbyUtil::determineTopMostLobby(*_games);
    if (lobby != MasterControlProgram::STATE_TOP_LOBBY)
        return lobby;
    const std::string& game = _mcp->getCurrentGameType();
    if (game == enums::GameType::ALL) // the player is at the doors, or the application has just started
        return _visits->hasEntered ? lobby : _launcher->firstLobby();
    const std::string left = LobbyUtil::getLobbyState(game);
    return left == MasterControlProgram::STATE_SLOTS_LOBBY && !_launcher->isOffered(enums::GameType::SLOTS) ? lobby : left;
}

void DisplayLobbyCommand::createLobby()
{
    if (std::exchange(_isCreated, true))
        return;
    if (_wasInLobby && !_mcp->isCurrentStateLobby()) // the player has gone to a game meanwhile
        return finish();
    _stats->reached(service::StatsController::LOAD_FUNNEL_SHOW_LOBBY);
    _rewards->openChallenges();
    if (!std::exchange(_visits->hasEntered, true) && enter())
        return;

    if (_mcp->currentState() == MasterControlProgram::STATE_MAP_SLOTS_LOBBY)
        _displayMapLobby->dispatch(LobbyUtil::getMapSpecId(*_games));
    else if (const auto lobby = view::makeOffered(*_injector, "LobbyView"))
        _place->show(lobby);

    if (_player->identity() && _drinks)
        _drinks->getDrinkStates();
    if (_player->dailyPrizeWheelAvailable())
        _prizeWheel->dispatch();
    finish();
}

bool DisplayLobbyCommand::enter()
{
    _rewards->openSubscriptions();
    if (const std::string game = _player->xp() == 0 ? _launcher->newPlayersGame() : ""; !game.empty()) {
        stay();
        _launcher->showLoading(ProgressTrackerData::TOTAL_PROGRESS_LOBBY, model::ProgressTrackerModel::TOTAL_LOADER_PROGRESS);
        later(1, [this, game] {
            _launcher->launchForNewPlayer(game);
            finish();
        });
        return true;
    }
    if (!_rewards->followAppLinks())
        return false;
    finish();
    return true;
}

}
