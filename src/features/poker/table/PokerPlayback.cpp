#include "poker/table/PokerPlayback.h"
#include "base/Error.h"
#include "core/ProcessManager.h"
#include "games/ActionModel.h"
#include "poker/PokerService.h"
#include "poker/table/PokerNarrator.h"
#include "poker/table/PokerPreActions.h"
#include "poker/table/PokerTableMediator.h"

namespace mediator {

namespace poker = dataModel::action::poker;

void PokerPlayback::startProcessingActions()
{
    _console->logDebug("[POKER] startProcessingActions(...): Start processing table actions.");
    stopProcessingActions();
    _steps = every(0, &PokerPlayback::processActionQueue);
    _polls = every(TABLE_UPDATE_DELAY, &PokerPlayback::updateTable);
    _keepAlive = every(TABLE_KEEPALIVE_DELAY, &PokerPlayback::keepAliveTable);
}

void PokerPlayback::stopProcessingActions()
{
    _console->logDebug("[POKER] stopProcessingActions(): Stop processing table actions.");
    for (Call* each : {&_steps, &_polls, &_keepAlive})
        each->cancel();
    if (_service->isActionRequest())
        _service->abort();
    clear();
}

void PokerPlayback::clear()
{
    ++_number;
    _timeout.cancel();
    _actions->clearActionQueue();
}

// Playing

void PokerPlayback::processActionQueue()
{
    // Milliseconds; an action further ahead is played at once, because a clock must have jumped.
    constexpr double farthest = 30'000;
    if (_actions->currentAction() || !_actions->hasNextAction())
        return;
    // A showdown that was told all at once takes its time. What a new answer tells so late, the player has missed.
    const auto& first = *_actions->actionQueue.peek();
    const double oldest = first.requestNumber == _answer ? -20'000 : -8'000;
    const double ahead = first.priority() - _processes->serverNow().milliseconds;
    if (ahead > 0 && ahead < farthest)
        return;
    if (ahead < oldest && canSkip()) // the player was away: their turn may have begun, or their seat may be gone
        return askAnew();
    const auto next = _actions->getNextAction();
    _answer = next->requestNumber;
    _actions->setCurrentAction(next);
    if (_actions->lastActionRevision >= next->revision) {
        _console->logDebug("[POKER] processActionQueue(), QUEUE OUT OF SYNC! _actionModel.lastActionRevision: "
            + std::to_string(_actions->lastActionRevision) + ", actionToProcess.revision: " + std::to_string(next->revision));
        return _actions->doneCurrentAction();
    }
    ++_number;
    _timeout = later(ACTION_PROCESSING_TIMEOUT_SEC, &PokerPlayback::timedOut);
    _actions->lastActionRound = next->round;
    _actions->lastActionRevision = next->revision;
    _console->logDebug("[POKER] processActionQueue(): processing action: " + next->text() + " ("
        + std::to_string(_actions->actionQueue.size()) + " remaining actions)");
    const int number = _number;
    try {
        if (const auto* action = dynamic_cast<const Action*>(next.get()))
            return play(*action);
        _console->logError("[POKER] processActionQueue(): Unknown poker action " + next->action() + " received.");
    } catch (...) {
        report(std::current_exception(), "the table's action " + next->action());
    }
    if (number == _number)
        completeAction();
}

// A tournament is played to its results, which only an action brings. They aren't due yet while the player has chips, and
// somebody else has some or waits for the player's answer to a bet.
bool PokerPlayback::canSkip() const
{
    if (!isTournament())
        return true;
    const auto& newest = _service->getLastTableData();
    const auto* told = newest ? newest->players.find(_player->playerId) : nullptr;
    const bool isIn = told && *told && (*told)->balance() > 0
        && newest->tournamentState == constants::poker::TournamentState::TOURNAMENTSTATE_INPROGRESS;
    const auto hasChips = [](const auto& each) { return each.value && each.value->balance() > 0; };
    return hasTournamentStarted && isIn && (std::ranges::count_if(newest->players, hasChips) > 1 || (*told)->bet < newest->bet);
}

void PokerPlayback::play(const Action& action)
{
    const int number = _number;
    _table.narrator().humanReadableLog(action);
    const auto handler = _handlers.find(&action.exactClass());
    if (handler == _handlers.end()) {
        _console->logError("[POKER] processActionQueue(): Unknown poker action " + action.action() + " received.");
        return completeAction();
    }
    if (handler->second.status != sameStatus)
        view().updateGameStatus(uint32_t(handler->second.status));
    handler->second.play(action);
    if (handler->second.lasts == Playing::AtOnce && number == _number)
        completeAction();
}

void PokerPlayback::completeAction()
{
    const auto done = _actions->currentAction();
    if (dynamic_cast<const poker::DealToPlayers*>(done.get())) { // includes DealToBoard
        _table.preActions().updatePlayerHandStrength();
        _table.preActions().choose(constants::poker::PokerEnums::ACT_NONE);
    }
    ++_number;
    _timeout.cancel();
    _actions->doneCurrentAction();
}

Callback<> PokerPlayback::completion()
{
    return bind([this, number = _number] {
        if (number == _number)
            completeAction();
    });
}

void PokerPlayback::timedOut()
{
    const auto stuck = _actions->currentAction();
    _console->logError("[POKER] onActionProcessingTimeout(...): Action processing timeout: " + (stuck ? stuck->text() : "")
        + " rev " + std::to_string(stuck ? stuck->revision : 0) + " table rev " + std::to_string(_model->revision));
    askAnew();
}

void PokerPlayback::askAnew()
{
    const int32_t played = _actions->lastActionRevision;
    clear();
    _actions->lastActionRevision = played;
    lost.dispatch();
}

// Requests

bool PokerPlayback::isStuck(const char* who) const
{
    constexpr double longest = 30; // seconds
    if (_service->currentRequestLoadTime() <= longest)
        return false;
    _console->logWarning(
        std::string("[POKER] ") + who + "(): Current Request " + _service->getCurrentRequestBase() + " time exceeded 30 seconds");
    return true;
}

void PokerPlayback::updateTable()
{
    if (isTableKnown && (!_service->isProcessing() || isStuck("updateTable")))
        _service->getTable();
}

void PokerPlayback::keepAliveTable()
{
    if (!isTableKnown || !own() || !isTournament() || hasTournamentStarted)
        return;
    if (!_service->isActionRequest() || isStuck("keepAliveTable"))
        _service->keepAlive();
}

}
