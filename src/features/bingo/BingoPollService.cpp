#include "bingo/BingoPollService.h"
#include "base/Error.h"
#include "core/ConsoleModel.h"
#include "core/ProcessManager.h"
#include "games/ActionModel.h"
#include "records/MessagePopupContent.h"
#include "server/ServiceHub.h"
#include "server/SocialEventModel.h"
#include "texts/Translation.h"

namespace service {

using namespace dataModel::action::bingo;
using dataModel::Response;
using dataModel::action::ActionData;
using dataModel::bingo::BingoRoomData;
using dataModel::bingo::BingoRoomResponse;

void BingoPollService::postConstruct()
{
    BaseService::postConstruct();
    hub->serializer.defaultPackages.push_back("dataModel.action.bingo");
}

void BingoPollService::start()
{
    BaseService::start();
    if (_isPolling && !isProcessing())
        ask();
}

void BingoPollService::startPolling()
{
    ++_visit;
    _isPolling = true;
    _actions->clearActionQueue(); // another game may have left its last revision: all that happens here would count as played
    _playback = afterFrames(1, &BingoPollService::playNext);
    ask();
}

void BingoPollService::stopPolling()
{
    ++_visit;
    _isPolling = false;
    _playback.cancel();
    _again.cancel();
    abort();
}

// Polling

void BingoPollService::ask()
{
    constexpr int patience = 80'000; // milliseconds
    if (!_isPolling)
        return;
    if (!(_room->id > 0)) {
        _console->logWarning("[BingoPollService] No room ID supplied");
        return;
    }
    Value fields = Value::map({{"gameId", _room->id}});
    _room->addRevisions(fields, *_socialEvents);
    post("bingo/get", std::move(fields),
        [this, visit = _visit](const BingoRoomResponse& answer) {
            if (visit == _visit)
                answered(answer);
        },
        {.patience = patience, .isQuiet = true});
}

void BingoPollService::answered(const BingoRoomResponse& answer)
{
    constexpr double untilRetry = 2; // seconds
    if (answer.isOk() && answer.game)
        take(*answer.game);
    else if (answer.status == Response::RETRY_STATUS) {
        _again = later(untilRetry, &BingoPollService::ask);
        return;
    } else if (answer.status != Response::UNCHANGED_STATUS) {
        _console->logWarning("UNKNOWN STATUS ENCOUNTERED: " + answer.status);
        return closed(answer.message);
    }
    ask();
}

// The hall can't be played any more: tells the player and returns to the lobby.
void BingoPollService::closed(const std::string& message)
{
    stopPolling();
    _showPopup->tell({.title = util::i18n::Translation::get("Bingo", "closed_title"),
        .message = message.empty() ? util::i18n::Translation::get("Bingo", "closed_message") : message,
        .useKes = true,
        .next = _leaveTable.get()});
}

void BingoPollService::take(const BingoRoomData& game)
{
    if (_room->revision < game.revision) {
        _room->id = game.id;
        _room->lastUpdate = epochNow();
        _actions->queueActions(game.actions, ++_answers, _room->revision);
        _room->revision = game.revision;
        _room->round = game.round;
    }
    for (const auto& [id, player] : game.players) {
        if (player && !_room->getPlayerByID(player->userId))
            _room->players[player->userId] = player;
    }
    if (game.stateChangeAt.isSet() && _room->msLeft <= 0) {
        _room->msLeft = _processes->serverToClientTime(game.stateChangeAt.milliseconds) - epochNow();
        _room->roundCountdown();
    }
    _room->takeSocialEvents(game);
}

// Playing back events

void BingoPollService::playNext()
{
    if (!_isPolling)
        return;
    _playback = afterFrames(1, &BingoPollService::playNext);
    if (_actions->currentAction() || !_actions->hasNextAction()
        || _actions->actionQueue.peek()->priority() > _processes->clientToServerTime(epochNow()))
        return;
    const Ref<const ActionData> action = _actions->getNextAction();
    if (action->revision <= _actions->lastActionRevision)
        return; // already applied
    // After a minute in the background the screen still shows an old round. Cards that are bought now are for a later one.
    if (!_room->cards.empty() && action->round < _room->cards.front()->round) {
        if (_room->totalCardCount > 0)
            _room->forgetRound();
        return;
    }
    _actions->setCurrentAction(action);
    _actions->lastActionRound = action->round;
    _actions->lastActionRevision = action->revision;
    _console->logDebug("[BingoPollService] Processing action: " + action->text());
    try {
        play(*action);
    } catch (...) { // continue with the next action
        report(std::current_exception(), action->text());
    }
    if (_actions->currentAction() == action) // the player may have left the hall meanwhile
        _actions->doneCurrentAction();
}

void BingoPollService::play(const ActionData& action)
{
    if (const auto* ball = dynamic_cast<const BallCall*>(&action))
        _room->addBallCall(ball->number);
    else if (const auto* bingo = dynamic_cast<const BingoCall*>(&action))
        _room->addBingoCall(*bingo);
    else if (const auto* bought = dynamic_cast<const CardsBought*>(&action)) {
        _room->totalCardCount += bought->cards;
        ++_room->totalPlayers;
        _room->cardsBought(*bought);
    } else if (const auto* change = dynamic_cast<const BingoStateChange*>(&action))
        _room->setServerState(change->to);
    else
        _console->logWarning("[BingoPollService] Unknown action: " + action.text());
}

}
