#include "slots/SlotsBankCommands.h"
#include "base/Log.h"
#include "core/ConsoleModel.h"
#include "games/MasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"

namespace command::action {

using model::MasterControlProgram;

void SlotsSitActionCommand::play(const dataModel::action::SlotsSitAction& action)
{
    _bank->addPlayer(int32_t(action.seatNumber), action.player);
    currentActionDone();
}

void SlotsLeaveActionCommand::play(const dataModel::action::SlotsLeaveAction& action)
{
    _bank->removePlayer(action.seatNumber);
    _console->logDebug("SlotsLeaveActionCommand Received for " + action.playerId);
    if (action.playerId == _player->playerId && sendAway())
        return letQueueGoOn();
    currentActionDone();
}

// Returns to the lobby after the server has ended the player's visit.
bool SlotsLeaveActionCommand::sendAway()
{
    const char* const machines[] = {MasterControlProgram::STATE_MAP_SLOTS_GAME, MasterControlProgram::STATE_SLOTS_GAME,
        MasterControlProgram::STATE_SLOTS_TOURNAMENT};
    if (std::ranges::find(machines, _mcp->currentState()) == std::end(machines))
        return false;
    _mcp->setState(_mcp->serverLeaveState());
    listenOnce(*_loadingShown, [this] {
        _displayLobby->dispatch();
        finish();
    });
    _showLoading->dispatch();
    return true;
}

void SpinActionCommand::play(const dataModel::action::SpinAction& action)
{
    if (action.playerId != _player->playerId) {
        for (const auto& seat : action.seatSummaries) {
            if (seat->player)
                _bank->addTournamentPlace(seat->player->userId, seat->place);
        }
        const auto spin = action.summary();
        log(Level::DEBUG, "Seat " + std::to_string(action.seatNumber) + ": " + action.SPIN_RESULT_STRINGS[spin.result]);
        _bank->spinOutcome(int32_t(action.seatNumber), action.endingChips, spin.payout, spin.symbol, spin.result);
    }
    currentActionDone();
}

}
