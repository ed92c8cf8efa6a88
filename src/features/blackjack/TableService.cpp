#include "blackjack/TableService.h"
#include "base/Error.h"
#include "blackjack/TableModel.h"
#include "blackjack/TableView.h"
#include "core/ConsoleModel.h"
#include "core/IStatsController.h"
#include "core/ProcessManager.h"
#include "core/ProgressTrackerModel.h"
#include "core/StringUtil.h"
#include "doors/Celebrations.h"
#include "doors/Drinks.h"
#include "doors/ResponsibleGaming.h"
#include "doors/Tracking.h"
#include "games/ActionModel.h"
#include "games/GameMessages.h"
#include "games/MasterControlProgram.h"
#include "records/IDelayedEvent.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "records/SocialEvents.h"
#include "server/DelayedEventsModel.h"
#include "server/ServiceHub.h"
#include "server/SocialEventModel.h"
#include "texts/Translation.h"
#include "view/PopupManager.h"
#include "view/ViewLayerManager.h"

namespace service {

using dataModel::GameReference;
using dataModel::SeatData;
using model::MasterControlProgram;
using util::i18n::Translation;

namespace {

constexpr const char *GET = "table/get", *SIT = "bj/sit", *SIT_WITH_FRIEND = "bj/sitwithfriend",
                     *SIT_AT_TOURNAMENT = "bj/sitAtTournament", *LEAVE = "bj/leave", *BET = "bj/bet",
                     *READY = "bj/readyForNextRound";
constexpr const char* timeLimit = dataModel::ResponsibleGamingDisplayContent::timeIsOver;

bool isSit(std::string_view path)
{
    return path == SIT || path == SIT_WITH_FRIEND || path == SIT_AT_TOURNAMENT;
}

}

// Requests

TableService::TableService()
    : OneByOneService("table", GET)
{
}

void TableService::postConstruct()
{
    OneByOneService::postConstruct();
    listen(*_viewLoaded, &TableService::tableShown);
    listen(*_viewRemoved, &TableService::tableRemoved);
    listen(*hub->reauthSuccess, [this] { _hasNewSession = true; });
}

void TableService::abort()
{
    const std::string path = isProcessing() ? getCurrentRequestBase() : "";
    OneByOneService::abort();
    if (!path.empty() && !isAnswering())
        _response->dispatch(path, {});
}

void TableService::ask(Kind kind, const char* path, Value fields)
{
    if (kind == Sit && isBusy() && _asked.path == std::string_view(path) && _asked.fields == fields)
        return; // the same request is already being sent
    OneByOneService::ask(kind, {path, std::move(fields)});
    if (kind == Play)
        _playerModel->tableChips().spend(0); // answers to earlier requests don't know of this stake
}

void TableService::complete(Question& question) const
{
    if (_table->revision == 0)
        return;
    _table->addRevisions(question.fields, *_socialEvents);
    if (_table->id > 0)
        question.fields.set("tableId", _table->id);
    question.fields.set("responseEncoding", AMF);
}

bool TableService::isWatched(std::string_view path) const
{
    return path != GET;
}

void TableService::getTable()
{
    constexpr int patience = 80'000; // milliseconds
    sendNext();
    if (!(_table->id > 0) || !isPollDue())
        return;
    if (isProcessing())
        _console->logWarning("Current Request " + getCurrentRequestBase() + " time exceeded 30 seconds");
    send({GET, Value::map()}, {.patience = patience, .isQuiet = true});
}

// Finding a seat

void TableService::sit(const char* path, Value fields)
{
    if (_progress)
        _progress->resetProgress(model::ProgressTrackerData::TOTAL_PROGRESS_BLACKJACK);
    _loadStart = now();
    _hideLobby->dispatch();
    if (!_table->isAtBlackjackTable())
        _showLoading->dispatch();
    ask(Sit, path, std::move(fields));
}

void TableService::sitAtTheme(const std::string& theme)
{
    sit(SIT, theme.empty() ? Value::map() : Value::map({{"theme", theme}}));
}

void TableService::sitAtTable(int32_t tableId, int32_t specId)
{
    sit(SIT, Value::map({{"tableId", tableId}, {"specId", specId}}));
}

void TableService::sitWithFriend(const std::string& friendId, int32_t specId)
{
    sit(SIT_WITH_FRIEND, friendId.empty() ? Value::map() : Value::map({{"playerId", friendId}, {"specId", specId}}));
}

void TableService::sitAtTournament(bool resit)
{
    sit(SIT_AT_TOURNAMENT, Value::map({{"resit", resit}}));
}

void TableService::sitAtPremiumTournament(int32_t entryId)
{
    sit(SIT_AT_TOURNAMENT, Value::map({{"tournamentClass", "PREMIUM"}, {"entryId", entryId}}));
}

void TableService::sitAtTokenTournament()
{
    sit(SIT_AT_TOURNAMENT, Value::map({{"tournamentClass", "TOKEN"}, {"entryId", -1}}));
}

void TableService::tournamentRematch()
{
    ask(Sit, "bj/rematch");
}

void TableService::sitAtSeat(int32_t seat)
{
    const int32_t specId = _table->spec ? _table->spec->id : 0;
    ask(Sit, SIT, seat == 0 ? Value::map() : Value::map({{"seatNumber", seat}, {"specId", specId}}));
}

bool TableService::leave()
{
    if (halt || !(_table->id > 0 || _next))
        return false;
    _waiting.clear();
    ask(Leave, LEAVE);
    return true;
}

// Decisions

void TableService::bet(double amount)
{
    if (const auto* spec = _table->tableSpec())
        _playerModel->setHighestMinBetPlayed(toUint32(spec->minBet));
    _playerModel->lastBetAmount = amount;
    ask(Play, BET, Value::map({{"amount", amount}}));
    _playerModel->counters["Blackjack.bet"] += 1;
    if (_adjust)
        _adjust->trackBet();
}

bool TableService::hasBet(int32_t round) const
{
    const SeatData* own = _last && _last->round == round ? _last->getSeatFromPlayerId(_playerModel->playerId) : nullptr;
    const bool isThere = own && !own->hands.empty() && own->hands[0] && own->hands[0]->hasBet();
    return isThere || getCurrentRequestBase() == BET;
}

void TableService::insurance(bool accept)
{
    ask(Play, "bj/insurance", Value::map({{"accept", accept}}));
}

void TableService::play(std::string_view button)
{
    constexpr struct {
        std::string_view button;
        const char* path;
    } plays[] = {{"HIT", "bj/hit"}, {"STAND", "bj/stand"}, {"DOUBLE_DOWN", "bj/doubledown"}, {"SPLIT", "bj/split"}};
    if (button == "SURRENDER")
        return ask(Play, "bj/surrender", Value::map({{"seat", _table->activeSeatNumber}}));
    for (const auto& each : plays) {
        if (each.button == button)
            ask(Play, each.path, Value::map({{"hand", _table->activeHandNumber}}));
    }
}

void TableService::tipDealer()
{
    ask(Tip, "bj/tipDealer");
}

void TableService::buyCount(uint32_t tableId)
{
    ask(Advice, "bj/buyCount", Value::map({{"tableId", tableId}}));
}

void TableService::buyPlayAdvice(uint32_t tableId, int32_t hand)
{
    ask(Advice, "bj/buyPlayAdvice", Value::map({{"tableId", tableId}, {"hand", hand}}));
}

// Waits until a large win or other news have been shown and dialogs are closed, because the time to bet starts with this request.
void TableService::readyForNextRound()
{
    constexpr double betweenLooks = 0.3; // seconds
    if (!(_table->id > 0))
        return;
    const bool isWatching
        = _table->isWinShown || _celebrations->isGreatDue() || _celebrations->isGreatShown() || _popups->isModalShown();
    if (isWatching && !_table->isInTournament())
        _reminder = later(betweenLooks, &TableService::readyForNextRound);
    else
        ask(Ready, READY);
}

// Answers

void TableService::answered(const char* path, const Value& answer, const Response& response, bool isLate)
{
    if (isLate)
        return;
    handle(path, answer, response);
    if (retryPending())
        return;
    const auto events = hub->serializer.fromObject<dataModel::event::socialEvents::SocialEventsData>(answer);
    if (events && !events->events.empty())
        _socialEvents->processSocialEvents(events->events);
    if (std::string_view(path) != LEAVE)
        _response->dispatch(path, answer);
}

void TableService::handle(const char* path, const Value& answer, const Response& response)
{
    _delayedEvents->processDelayedEvents(dataModel::event::FLAG_BLACKJACK);
    if (response.status == Response::FAIL_STATUS)
        return refused(path, response.message);
    if (response.status == Response::UNCHANGED_STATUS) {
        if (response.message == timeLimit) {
            _loadPlayer->dispatch();
            _leaveTable->dispatch();
        } else if (isSit(path))
            refused(path, {});
        return;
    }
    const bool isRetry = response.status == Response::RETRY_STATUS;
    if (!response.isOk() && !isRetry && isSit(path))
        return refused(path, {});
    if (!response.isOk() && !isRetry)
        throw Error("Unknown message status: " + response.status);
    if (std::string_view(path) == LEAVE)
        return left(answer);

    const Ref<const TableData> data = hub->serializer.fromObject<TableData>(answer["game"]);
    if (!data && isSit(path))
        return refused(path, {});
    if (!data)
        throw Error(std::string(path) + " was answered without a table");
    if (isSit(path) && hasGoneElsewhere()) {
        if (std::string_view(path) != SIT_AT_TOURNAMENT) // to which the player can return
            ask(Leave, LEAVE);
        ++_visit; // its answer must not take the player out of the other game
        return;
    }
    auto game = make<GameReference>();
    game->gameSpecClass = GameReference::TABLE_SPEC;
    game->gameId = uint32_t(data->id);
    game->gameSpecId = uint32_t(data->specId);
    _playerModel->inGame = _playerModel->lastGame = game;

    if (isRetry)
        return notReady(*data);
    if (data->id != _table->id && _waiting.contains(Leave))
        return; // the player wants to leave
    if (_table->id > 0 && data->id != _table->id)
        changeTable(data);
    else if (_table->id > 0)
        takeTable(data, std::string_view(path) == GET);
    else if (_view) // the last table's view hasn't been removed yet
        _next = data;
    else if (isSit(path))
        openTable(data);
}

// The server asks to repeat the request later. Its answer contains the actions that it was still working on.
void TableService::notReady(const TableData& data)
{
    if (_table->id > 0)
        _actions->queueActions(data.actions, ++_answers, _table->revision);
    _table->revision = data.revision;
    _table->round = data.round;
    _table->lastSocialEventTime = data.lastSocialEventTime.isSet() ? data.lastSocialEventTime : data.serverTime;
    _processes->hearServerTime(data.serverTime);
    askAgain(*_table);
}

void TableService::takeTable(Ref<const TableData> data, bool isPoll)
{
    if (data->revision > _table->revision) {
        const int32_t before = _table->revision;
        _table->round = data->round;
        _table->tournamentRoundsRemaining = data->tournamentRoundsRemaining;
        _processes->hearServerTime(data->serverTime);
        _last = data;
        const SeatData* own = data->getSeatFromPlayerId(_playerModel->playerId);
        if (isPoll && !own) {
            _console->logError("Player is NOT in TableRequestResponse");
            _leaveTable->dispatchAsync();
            if (_hasNewSession) // the server has been restarted, and has given back the bets
                games::tellOfReturn(*_showPopup);
        }
        _hasNewSession = _hasNewSession && !own;
        if (SeatData* seat = own ? _table->getSeat(own->seatNumber) : nullptr;
            seat && own->seatNumber == _playerModel->seatNumber())
            seat->player = own->player;
        if (_drinks)
            _drinks->onDrinkUpdate.dispatch(_playerModel->seatNumber());
        _actions->queueActions(data->actions, ++_answers, before);
        _table->revision = data->revision;
    }
    _table->takeSocialEvents(*data);
}

bool TableService::isSeated() const
{
    return _table->id > 0 && _table->ownSeat();
}

// To another game, while the server looked for a seat.
bool TableService::hasGoneElsewhere() const
{
    return _mcp->currentState() == MasterControlProgram::STATE_BLACKJACK_SERVER_LEAVE
        || !(_mcp->isCurrentStateBlackjack() || _mcp->isCurrentStateLobby());
}

bool TableService::wasAtTournament() const
{
    const GameReference* game = _playerModel->inGame.get();
    if (!game || game->gameSpecClass != GameReference::TABLE_SPEC)
        return false;
    const auto spec = _specs->getSpec<dataModel::spec::TableSpec>(int32_t(game->gameSpecId));
    return spec && spec->tournament;
}

void TableService::refused(const char* path, const std::string& message)
{
    const std::string_view asked = path;
    if (asked == LEAVE)
        return left({}); // the player leaves in any case
    const bool isAtTable = isSeated();
    if (isAtTable && asked == SIT && std::exchange(_playerModel->pendingSeatNumber, -1) > 0)
        return; // another player has taken that seat
    if (asked == SIT_AT_TOURNAMENT && wasAtTournament()) { // which is over
        games::tellOfReturn(*_showPopup);
        return sendToLobby();
    }

    _console->logError("TableService::processFailStatus(): " + message);
    if (message == timeLimit) { // a separate event informs the player
        isAtTable ? _leaveTable->dispatch() : sendToLobby();
        return;
    }
    if (isAtTable && asked != GET) {
        _reminder = later(secondsToRepeat(READY), &TableService::readyForNextRound); // the server then repeats its last question
    }
    if ((asked == GET || asked == READY) && (halt || refusals(asked) > 1))
        return; // the player is being logged in again, or has seen a message already
    if (!isAtTable) {
        // Lead the player to the blackjack lobby, where they can choose another table.
        if (_mcp->currentState() == MasterControlProgram::STATE_TOP_LOBBY)
            _mcp->setState(MasterControlProgram::STATE_BLACKJACK_GAME);
        _mcp->setState(MasterControlProgram::STATE_BLACKJACK_SERVER_LEAVE);
    }
    _hideLoading->dispatch();
    const bool isBlank = message.find_first_not_of(' ') == message.npos;
    _showPopup->tell({.title = Translation::get("UI", "generic_alert"),
        .message = isBlank ? Translation::get("UI", "BaseService_8") : message,
        .useKes = true,
        .next = isAtTable ? nullptr : _displayLobby.get()});
}

// The table

void TableService::openTable(Ref<const TableData> data)
{
    if (!_specs->getSpec<dataModel::spec::TableSpec>(data->specId)) {
        _console->logError("Nobody knows the table " + std::to_string(data->specId));
        return refused(SIT, {});
    }
    // The inbox, for example, may still wait since the lobby: it would cover the bets. But when the services have stopped, the
    // message about it has the only way on.
    _popups->clearAllPopups(!halt);
    _last = data;
    _next = nullptr;
    _table->resetGame();
    readTable(*data);
    const auto& spec = *_table->tableSpec();
    if (!_mcp->isCurrentStateBlackjack() || _mcp->isCurrentStateLobby()) {
        _hideLobby->dispatch(); // a renewed login may have opened it while the server looked for a seat
        _mcp->travelTo(_table->isTutorialTable() ? MasterControlProgram::STATE_BLACKJACK_TUTORIAL
                : spec.tournament                ? MasterControlProgram::STATE_BLACKJACK_TOURNAMENT
                                                 : MasterControlProgram::STATE_BLACKJACK_GAME);
    }
    auto screen = make<view::TableView>(spec, _playerModel->settings && _playerModel->settings->highVisDeck);
    _view = screen.get();
    _layers->layerAddChild(view::Layer::GAME, screen);
}

// The player has moved to another table. The old one is removed behind the loading view, then the new one opens.
void TableService::changeTable(Ref<const TableData> data)
{
    _console->logDebug("From table " + numberText(_table->id) + " to table " + std::to_string(data->id));
    _next = std::move(data);
    ++_visit;
    _stopActions->dispatch();
    _mcp->setState(MasterControlProgram::STATE_BLACKJACK_SERVER_LEAVE);
    _showLoading->dispatch();
    _mcp->setState(MasterControlProgram::STATE_BLACKJACK_GAME);
    if (!_view)
        tableRemoved();
}

void TableService::tableRemoved()
{
    // Drop the requests for this table. Only leaving and sitting down at another table still matter.
    const auto isOver = [](const Question& question) {
        return std::string_view(question.path) != LEAVE && (!isSit(question.path) || !question.fields["seatNumber"].isNone());
    };
    std::erase_if(_waiting, [&](const auto& each) { return isOver(each.second); });
    if (isBusy() && (isOver(_asked) || _waiting.contains(Leave))) {
        abort();
        sendNext(); // the player may have left while it was running
    }
    if (!isBusy() || !isSit(_asked.path))
        ++_visit;
    _last = nullptr;
    _view = nullptr;
    if (_next)
        later(0, [this] {
            if (const auto next = std::exchange(_next, nullptr))
                openTable(next);
        });
}

bool TableService::rebuildTable()
{
    const Ref<const TableData> data = _last;
    _table->resetGame();
    if (!data)
        return false;
    struct Quiet {
        bool& signals;
        ~Quiet() { signals = true; }
    } quiet{_table->enableSignals};
    _table->enableSignals = false;
    readTable(*data);
    return _table->ownSeat();
}

// Copies the table's state into the model. The actions that led to it aren't played.
void TableService::readTable(const TableData& data)
{
    _table->initGame();
    _table->spec = _specs->getSpec<dataModel::spec::TableSpec>(data.specId);
    _table->id = data.id;
    _table->revision = data.revision;
    _table->round = data.round;
    _table->tournamentRoundsRemaining = data.tournamentRoundsRemaining;
    _table->activeSeatNumber = data.activeSeatNumber;
    _table->activeHandNumber = data.activeHandNumber;
    _table->setShoeCardsRemaining(data.shoeCardsRemaining);
    _processes->hearServerTime(data.serverTime);
    _actions->lastActionRound = data.round;
    if (!data.actions.empty())
        _actions->lastActionRevision = data.actions.back()->revision;

    const uint32_t firstBet = _playerModel->tableId() == uint32_t(data.id) ? _playerModel->firstRoundBet : 0;
    _playerModel->atTable(uint32_t(data.id));
    _playerModel->firstRoundBet = firstBet;
    _playerModel->tableCurrency = _table->currency();
    _table->addDealer(data.dealerCards, data.dealerHandValues);
    for (const auto& seat : data.seats) {
        if (seat)
            _table->addSeat(seat->clone());
    }
    readOwnSeat(data);
    _table->lastSocialEventTime = data.lastSocialEventTime.isSet() ? data.lastSocialEventTime : data.serverTime;

    if (_table->state() == TableData::WAIT_TOURNAMENT_START_STATE) {
        const auto soon = std::find_if(data.actions.rbegin(), data.actions.rend(),
            [](const auto& action) { return action->action() == "TournamentSoonAction"; });
        if (soon != data.actions.rend())
            _startsSoon->dispatch(PropertyRef((*soon)->exactClass(), "deadline").get(**soon));
    }
}

void TableService::readOwnSeat(const TableData& data)
{
    SeatData* seat = _table->ownSeat();
    if (!seat)
        return;
    _playerModel->setSeatNumber(seat->seatNumber);
    if (isSet(seat->chips))
        _playerModel->setTableBalance(seat->chips);
    const dataModel::HandData* first = seat->getHand(0);
    const bool isPlaying = data.state == TableData::PLAY_STATE && data.activeSeatNumber == seat->seatNumber;
    const bool isKept = data.state == TableData::BET_STATE || data.state == TableData::WAIT_TOURNAMENT_START_STATE || isPlaying
        || (first && first->hasBet());
    _table->setState(isKept ? data.state : TableData::OUT_STATE);
}

void TableService::tableShown()
{
    if (!_view)
        return; // a bingo hall announces its view with the same signal
    if (_table->tableSpec())
        _stats->event({"Table", "load", util::StringUtil::lowerCase(_table->tableSpec()->theme()), "elapsed"},
            toUint32((now() - _loadStart) * 1000));
    _hideLoading->dispatch();
}

// Leaving

// Asks if the player has a hand that can still win, or can choose bets in more rounds of a tournament.
const char* TableService::questionBeforeLeaving() const
{
    dataModel::SeatData* seat = _table->ownSeat();
    if (!seat)
        return nullptr;
    const bool isBetOut = std::ranges::any_of(
        seat->hands, [](const auto& hand) { return hand && hand->hasBet() && !hand->has21() && !hand->isBusted(); });
    if (!_table->isInTournament())
        return isBetOut ? "leave_table_confirm_message" : nullptr;
    const bool playsOn = _table->tournamentRoundsRemaining > 0 && _playerModel->tableBalance() > _table->tableSpec()->minBet;
    return isBetOut || playsOn ? "leave_table_confirm_tournament_message" : nullptr;
}

void TableService::left(const Value& answer)
{
    _console->logDebug("REQUEST_LEAVE Response");
    _table->stopTableUpdate();
    for (const auto& [currency, amount] : answer["currencies"].entries())
        _playerModel->updateCurrency(currency, amount.toNumber());
    _playerModel->inGame = nullptr;
    _next = nullptr;
    ++_visit;
    later(0, [this] { _mcp->setState(MasterControlProgram::STATE_BLACKJACK_SERVER_LEAVE); });
}

void TableService::sendToLobby()
{
    _playerModel->inGame = nullptr;
    _mcp->setState(MasterControlProgram::STATE_BLACKJACK_SERVER_LEAVE);
    listenOnce(*_loadingShown, [this] { _displayLobby->dispatch(); });
    _showLoading->dispatch();
}

}
