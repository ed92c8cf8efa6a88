#include "lobby/LeaveCommands.h"
#include "display/Stage.h"
#include "doors/Accounts.h"
#include "games/ILeavableGame.h"
#include "games/MasterControlProgram.h"
#include "games/Travel.h"
#include "lobby/LoadStartTime.h"
#include "lobby/LobbyUtil.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "records/GameType.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "view/PopupManager.h"
#include "wiring/Injector.h"

namespace command::lobby {

using enums::GameType;
using model::MasterControlProgram;

namespace {

constexpr double patience = 10; // seconds for the server to let the player go

}

void GameExit::leave()
{
    if (_mcp->isCurrentStateLobby() || _mcp->currentState().ends_with("_server_leave") || (_left && _patience.isPending()))
        return;
    if (_loadStart)
        _loadStart->time = now();
    _left = _mcp->getStateByName(_mcp->serverLeaveState());
    if (!_left) // this game has no seat on the server, and its mediator does the rest
        return _mcp->executeAction(MasterControlProgram::ACTION_BACK);
    _isRaceOver = _mcp->currentState() == MasterControlProgram::STATE_SLOTS_TOURNAMENT
        || _mcp->previousState() == MasterControlProgram::STATE_SLOTS_TOURNAMENT;
    listenOnce(_left->entered, &GameExit::gameLeft);
    auto* game = _injector->find<service::ILeavableGame>(_mcp->getCurrentGameType());
    _patience = later(patience, &GameExit::enterLeft);
    if (game && game->leave())
        return;
    _patience = later(0, &GameExit::enterLeft);
}

// Called if nothing is sent to the server, or if it doesn't answer. The player leaves anyway.
void GameExit::enterLeft()
{
    if (!_left)
        return;
    _player->inGame = nullptr;
    const util::statemachine::ZAZState* state = _mcp->getStateByName(_mcp->currentState());
    if (state && !state->defines(_left->name()))
        _mcp->executeAction(MasterControlProgram::ACTION_BACK);
    if (_left)
        _mcp->setState(_left->name());
}

void GameExit::gameLeft()
{
    _patience.cancel();
    listenOnce(*_loadingShown, &GameExit::loadingShown);
    _showLoading->dispatch();
}

void GameExit::loadingShown()
{
    if (_left && _travel->goOn())
        return;
    const int32_t map = util::LobbyUtil::getMapSpecId(*_games);
    if (_left && (_mcp->getCurrentGameType() == GameType::MAPSLOTS || (_isRaceOver && map >= 0))) {
        _displayMapLobby->dispatch(map);
        if (_player->dailyPrizeWheelAvailable()) // a new day may have begun at the machine
            _prizeWheel->dispatch();
    } else if (_left)
        _displayLobby->dispatch();
}

void ForceReturnToLobbyCommand::execute()
{
    _travel->forget(); // otherwise the lobby would give way to the game that the player was going to
    _services->stopAllServices();
    _popups->clearAllPopups(true);
    display::Stage* stage = _contextView->stage();
    if (stage && stage != _contextView.get())
        stage->removeChildren(1, -1, true);
    for (int i = 0; i < _contextView->numChildren(); ++i) {
        if (auto* layer = dynamic_cast<display::Container*>(_contextView->childAt(i)))
            layer->removeChildren(0, -1, true);
    }
    _player->leaveTable(); // also releases winnings that the game hasn't shown yet
    _mcp->reset();
    _services->startAllServices();
    if (_login->userId.empty()) { // the player has logged out while a message was open
        _displayLogin->dispatch();
        return;
    }
    _mcp->setState(util::LobbyUtil::determineTopMostLobby(*_games));
    if (_player->identity()) {
        if (_players)
            _players->updatePlayerDataWhenReady(); // the game that was left may have changed the balance
        _initializeLobby->dispatch();
        if (_mcp->isCurrentStateLobby()) // otherwise the player is back in a tournament
            _player->inGame = nullptr;
        return;
    }
    // The session ended before the player's first record had arrived. Load it first, because the lobby needs it.
    stay();
    listenOnce(*_initializeLobby, &ForceReturnToLobbyCommand::finish);
    listenOnce(*_playerLoaded, [this] { _initializeLobby->dispatch(); });
    _showLoading->dispatch();
    _loadPlayer->dispatch();
}

}
