#include "poker/PokerService.h"
#include "core/ConsoleModel.h"
#include "core/ProcessManager.h"
#include "doors/Drinks.h"
#include "doors/ResponsibleGaming.h"
#include "games/ActionModel.h"
#include "games/MasterControlProgram.h"
#include "machines/ThemeStates.h"
#include "poker/PokerActions.h"
#include "poker/PokerEnums.h"
#include "poker/PokerTableModel.h"
#include "records/IGameSpecs.h"
#include "records/MessagePopupContent.h"
#include "server/ExperimentModel.h"
#include "server/ServiceHub.h"
#include "server/SocialEventModel.h"
#include "server/VersionModel.h"

namespace service {

using dataModel::GameReference;
using dataModel::action::poker::PlayerTurnAction;
using dataModel::poker::PokerTablePlayer;
using model::MasterControlProgram;

namespace {

constexpr const char *JOIN = "poker/join", *SIT = "poker/sit", *GET = "poker/get", *FUND = "poker/fund", *BET = "poker/bet",
                     *FOLD = "poker/fold", *PEEK = "poker/peek", *CHIP_PEEK = "poker/chipPeek", *LEAVE = "poker/leave",
                     *WISHES = "poker/updatePreferences", *KEEP_ALIVE = "poker/keepalive";
constexpr double keepAliveEvery = 30; // seconds

bool isAction(std::string_view path)
{
    return path == BET || path == FOLD || path == PEEK;
}

Value fieldsOf(const JoinTableData& data, const char* tableKey)
{
    Value fields = Value::map();
    if (data.specId != -1)
        fields.set("specId", data.specId);
    if (data.gameId != -1)
        fields.set(tableKey, double(data.gameId));
    return fields;
}

}

PokerService::PokerService()
    : OneByOneService("poker", GET)
{
}

void PokerService::postConstruct()
{
    BasePlayerService::postConstruct();
    hub->serializer.defaultPackages.push_back("dataModel.action.poker");
    _lastKeepAlive = now();
}

// Requests

bool PokerService::isActionRequest() const
{
    return isProcessing() && isAction(getCurrentRequestBase());
}

bool PokerService::hasDecided() const
{
    return _waiting.contains(Act) || (isActionRequest() && getCurrentRequestBase() != PEEK);
}

void PokerService::ask(Kind kind, const char* path, Value fields)
{
    if (!_experiments->offersPoker())
        return;
    if (kind == Seat && !(_table->id > 0)) // whoever goes back now would leave the tournament that waits for them elsewhere
        _playerModel->inGame = nullptr;
    const std::string running = getCurrentRequestBase();
    if (kind == Act && isBusy() && (running == PEEK || running == CHIP_PEEK))
        abort(); // the player's time runs, and the answer about a mere look may be lost
    OneByOneService::ask(kind, {path, std::move(fields), kind == Emoji});
}

void PokerService::complete(Question& question) const
{
    if (_table->revision == 0)
        return;
    Value& fields = question.fields;
    _table->addRevisions(fields, *_socialEvents);
    const std::string_view path = question.path;
    if (!(_table->id > 0) || path == JOIN || path == SIT)
        return;
    for (const char* key : {"tableId", "gameId"}) {
        if (!fields[key].truth())
            fields.set(key, _table->id);
    }
}

bool PokerService::isWatched(std::string_view path) const
{
    return path != GET && path != KEEP_ALIVE;
}

void PokerService::tableClosed()
{
    std::erase_if(_waiting, [](const auto& each) { return each.first != Leave; });
    _initialized = _randomJoin = false;
    _lastPrivateData = nullptr;
    if (std::string_view(_asked.path) != LEAVE)
        abort(); // nobody needs this answer any more, and it may never come
    sendNext();
    ++_visit;
}

// Joining and leaving

void PokerService::join(const JoinTableData& data)
{
    if (std::exchange(_randomJoin, false))
        ++_visit; // the player has chosen this table meanwhile
    _initialized = false;
    _console->logDebug(
        "[POKER] PokerService.join(specId:" + std::to_string(data.specId) + " gameId:" + std::to_string(data.gameId) + ")");
    ask(Seat, JOIN, fieldsOf(data, "gameId"));
}

void PokerService::joinRandom(const std::vector<int32_t>& specIds)
{
    if (_randomJoin && isProcessing() && getCurrentRequestBase() == JOIN)
        return; // that request is still being sent
    _initialized = false;
    _randomJoin = true;
    std::string ids;
    for (const int32_t id : specIds)
        ids += (ids.empty() ? "" : ",") + std::to_string(id);
    _console->logDebug("[POKER] PokerService.joinRandom() " + ids);
    ask(Seat, JOIN, Value::map({{"specIds", ids}}));
}

void PokerService::readTableAnew(int64_t gameId)
{
    _initialized = false;
    _readsAnew = true;
    ask(Seat, GET, Value::map({{"gameId", double(gameId)}, {"tableId", double(gameId)}}));
}

void PokerService::sit(const JoinTableData& data)
{
    _console->logDebug("[POKER] PokerService.sit(specId:" + std::to_string(data.specId)
        + " seatIndex:" + std::to_string(data.seatIndex) + " gameId:" + std::to_string(data.gameId));
    if (data.specId != -1)
        _table->spectateSpecId = data.specId;
    if (data.gameId != -1)
        _table->spectateGameId = int32_t(data.gameId);
    Value fields = fieldsOf(data, "tableId");
    if (data.seatIndex != -1)
        fields.set("seatNumber", data.seatIndex);
    ask(Seat, SIT, std::move(fields));
    onPokerSitAskedSignal.dispatch();
}

void PokerService::sitAtTournament(const JoinTableData& data)
{
    _console->logDebug(
        "[POKER] PokerService.sitAtTournament(specId:" + std::to_string(data.specId) + " gameId:" + std::to_string(data.gameId));
    _initialized = false;
    _table->spectateSpecId = _table->spectateGameId = 0;
    ask(Seat, SIT, fieldsOf(data, "tableId"));
    onPokerSitAskedSignal.dispatch();
}

bool PokerService::leave()
{
    const GameReference* game = _playerModel->inGame.get(); // a tournament that is over has emptied the table's model
    const bool isPoker = game && game->gameSpecClass == GameReference::POKER_TABLE_SPEC;
    const double id = _table->id > 0 ? double(_table->id) : isPoker ? double(game->gameId) : 0;
    if (halt || !(id > 0))
        return false;
    _waiting.clear();
    // On a slow line the player asks again. The second answer would take the chair that was chosen after the first one.
    const bool isAsked = isBusy() && std::string_view(_asked.path) == LEAVE && _asked.fields["tableId"] == Value(id);
    if (!isAsked)
        ask(Leave, LEAVE, Value::map({{"tableId", id}}));
    return true;
}

const char* PokerService::questionBeforeLeaving() const
{
    const int32_t seat = _playerModel->seatNumber();
    const bool isNew = !_lastTableData || _lastTableData->id != _table->id; // nothing has happened since the player came (back)
    // Once all chairs are taken, the entry fee doesn't come back any more, although the first hand begins some seconds later.
    const bool isOn = isNew ? _table->round > 0
                            : _lastTableData->tournamentState == constants::poker::TournamentState::TOURNAMENTSTATE_INPROGRESS;
    if (!_table->isInTournament() || !isOn || seat <= 0)
        return nullptr;
    const auto* own = isNew ? nullptr : _lastTableData->players.find(_playerModel->playerId);
    const bool isOut = own && *own && (*own)->balance() <= 0 && !_lastTableData->findSeat(seat); // only watches the others
    return isOut ? nullptr : "leave_table_confirm_tournament_message";
}

void PokerService::fund(int64_t gameId, double amount)
{
    const std::string_view asked = _asked.path;
    if (isBusy() && (asked == FUND || asked == LEAVE)) // the player doesn't see the chips yet, or has no seat any more
        return;
    ask(Funds, FUND, Value::map({{"gameId", double(gameId)}, {"amount", amount}}));
}

// In a hand

void PokerService::bet(double amount)
{
    ask(Act, BET, Value::map({{"amount", amount}}));
}

void PokerService::fold()
{
    ask(Act, FOLD);
}

void PokerService::peek()
{
    ask(Look, PEEK);
}

void PokerService::reveal(const std::string& revealType)
{
    ask(Show, "poker/reveal", Value::map({{"revealType", revealType}}));
}

// Besides the hand

void PokerService::sitOut()
{
    ask(Presence, "poker/sitOut");
}

void PokerService::back()
{
    ask(Presence, "poker/back");
}

void PokerService::chipPeek(int32_t seatNumber)
{
    ask(Look, CHIP_PEEK, Value::map({{"seatNumber", seatNumber}}));
}

void PokerService::sendEmoji(int32_t seatNumber, const std::string& texture, int32_t cost, int32_t emojiId)
{
    ask(Emoji, "poker/sendEmoji",
        Value::map({{"seatNumber", seatNumber}, {"texture", texture}, {"cost", cost}, {"emojiId", emojiId}}));
}

void PokerService::unlockEmojiPackage(int32_t seatNumber, int32_t cost, int32_t packageId)
{
    ask(Emoji, "poker/unlockEmojiPackage", Value::map({{"seatNumber", seatNumber}, {"cost", cost}, {"emojiId", packageId}}));
}

void PokerService::updatePreferences(bool autoReBuyIn, bool autoTopOff)
{
    ask(Wishes, WISHES, Value::map({{"bAutoReBuyIn", autoReBuyIn}, {"bAutoTopOff", autoTopOff}}));
}

void PokerService::getTable()
{
    sendNext();
    if (_experiments->offersPoker() && isPollDue())
        send({GET, Value::map()}, {.isQuiet = true});
}

void PokerService::keepAlive()
{
    if (now() - _lastKeepAlive < keepAliveEvery || !(_table->id > 0))
        return;
    _lastKeepAlive = now();
    if (!isBusy())
        ask(Presence, KEEP_ALIVE);
    _version->pendingReset();
}

// Answers

void PokerService::answered(const char* path, const Value& answer, const Response& response, bool isLate)
{
    // Late answers are only needed after leaving, because they return the player's chips.
    if (isLate && std::string_view(path) != LEAVE)
        return;
    const std::string& place = _mcp->currentState();
    const bool isAtTable
        = place == MasterControlProgram::STATE_POKER_GAME || place == MasterControlProgram::STATE_POKER_TOURNAMENT;
    const bool isUnwanted
        // The player has left the poker lobby in the meantime, or has chosen a table there.
        = _randomJoin && std::string_view(path) == JOIN && (isAtTable || !_mcp->isCurrentStatePoker());
    if (std::string_view(path) == KEEP_ALIVE || isUnwanted)
        return;
    // Wishes hold for all tables. After a choice in the lobby, the server tells about the one that the player has left.
    const bool isOfLastTable = std::string_view(path) == WISHES && !(_table->id > 0);
    const Ref<const TableData> data = answer["game"].isNone() || isOfLastTable
        ? nullptr
        : Ref<const TableData>(hub->serializer.fromObject<TableData>(answer["game"]));
    const bool isOk = response.isOk(), isRetry = response.status == Response::RETRY_STATUS;
    if ((isOk || isRetry) && data) {
        auto game = make<GameReference>();
        game->gameSpecClass = GameReference::POKER_TABLE_SPEC;
        game->gameId = uint32_t(data->id);
        game->gameSpecId = uint32_t(data->specId);
        _playerModel->inGame = _playerModel->lastGame = game;
    }
    if (isRetry && !data)
        _console->logError(std::string("tableData is null on a RETRY. Processing '") + path + "'");
    else if (isRetry && std::string_view(path) != PEEK) // a peek isn't worth repeating
        return notReady(*data);
    if (response.status == Response::FAIL_STATUS)
        return refused(path, response.message);
    if (!isOk)
        return;
    // Any answer may contain new balances, for example after a prize.
    for (const auto& [currency, amount] : answer["currencies"].entries())
        _playerModel->updateCurrency(currency, amount.toNumber());
    if (std::string_view(path) == LEAVE)
        return left(isLate);
    const bool isSit = std::string_view(path) == SIT;
    if (!data && (isSit || std::string_view(path) == JOIN))
        return refused(path, {});
    if (!data)
        return _console->logDebug(std::string("[POKER] response.game == null. currentRequest: ") + path);
    if (!_initialized && (isSit || std::string_view(path) == JOIN || (std::string_view(path) == GET && _readsAnew))) {
        readTable(answer, *data, isSit);
        if (std::exchange(_randomJoin, false))
            openJoinedTable(*data);
    }
    if (std::string_view(path) == FUND)
        onPokerFundServiceSignal.dispatch(*data);
    takeTable(path, answer, data);
    if (isSit)
        onPokerSitServiceSignal.dispatch(*data);
}

// The first answer about a table: its state is drawn, the actions that led to it aren't played.
void PokerService::readTable(const Value& answer, const TableData& data, bool isSit)
{
    _console->logDebug("[POKER] PokerService.initialize()");
    _initialized = true;
    _readsAnew = false;
    if (isSit)
        _table->themeState = answer["themeState"].isNone()
            ? nullptr
            : hub->serializer.fromObject<model::PokerThemeStateModel>(answer["themeState"]);
    _table->id = data.id;
    _table->specId = data.specId;
    if (data.tournament)
        _table->spec
            = Ref<const dataModel::spec::BaseSpec>(_specs->getSpec<dataModel::spec::PokerTournamentTableSpec>(data.specId).get());
    else
        _table->spec = Ref<const dataModel::spec::BaseSpec>(_specs->getSpec<dataModel::spec::PokerTableSpec>(data.specId).get());
    _table->lastSocialEventTime = data.lastSocialEventTime.isSet() ? data.lastSocialEventTime : data.serverTime;
    _table->round = data.round;
    _table->smallBlind = data.smallBlind;
    _table->bigBlind = data.bigBlind;
    _table->revision = data.revision;
    _table->lastBet = 0;
    _table->bet = data.bet;
    _console->logDebug("[POKER] PokerService atTable with specId " + std::to_string(data.specId));
    _playerModel->atTable(uint32_t(data.id));
    _playerModel->tableCurrency = _table->currency();

    _table->removeAllSeats();
    _table->removeAllPlayers();
    for (const auto& [id, player] : data.players) {
        if (!player)
            continue;
        _console->logDebug("[POKER] pokerService seat " + player->userId + " seat:" + std::to_string(player->seatNumber));
        _table->addPlayer(player);
    }
    for (const auto& seat : data.seats) {
        if (seat)
            _table->addSeat(seat);
    }
    if (!data.actions.empty() && _actions->lastActionRevision <= 0)
        _actions->lastActionRevision = data.actions.back()->revision;
    _playerModel->chipStack.set(0);
    _playerModel->setSeatNumber(0);
    if (const auto* own = _table->getPlayer(_playerModel->playerId); own && own->seatNumber > 0) {
        _playerModel->setSeatNumber(own->seatNumber);
        _playerModel->chipStack.set(own->balance());
    }
}

void PokerService::takeTable(const char* path, const Value& answer, const Ref<const TableData>& data)
{
    if (data->revision > _table->revision) {
        const int32_t before = _table->revision;
        _lastTableData = data;
        _processes->hearServerTime(data->serverTime);
        _table->lastBet = std::exchange(_table->bet, data->bet);
        _table->raisesThisRound = data->raisesThisRound;
        _table->newTable = data->newTable;
        const auto isTurn = [](const auto& action) { return dynamic_cast<const PlayerTurnAction*>(action.get()); };
        if (std::ranges::any_of(data->actions, isTurn))
            _waiting.erase(Act); // the decision was too late for its turn, and isn't meant for another one
        if (_initialized) {
            takeDrinks(*data);
            _actions->queueActions(data->actions, ++_answers, before);
        }
        _table->revision = data->revision;
    }
    _table->takeSocialEvents(*data);
    if (!answer["privateData"].isNone()) {
        _lastPrivateData = hub->serializer.fromObject<PrivateData>(answer["privateData"]);
        _privateRound = data->round;
    } else if (_privateRound != data->round)
        _lastPrivateData = nullptr; // they belong to an earlier hand
    for (const auto& [id, player] : data->players) {
        if (player)
            _table->updatePlayerIdleValue(*player);
    }
    serviceResponseSignal.dispatch(path, *data);
}

void PokerService::takeDrinks(const TableData& data)
{
    const auto* told = data.players.find(_playerModel->playerId);
    PokerTablePlayer* own = _table->getPlayerAtSeat(_playerModel->seatNumber());
    if (!told || !*told || !own)
        return;
    own->activeDrinks = dataModel::copiesOf((*told)->activeDrinks);
    if (_drinks)
        _drinks->onDrinkUpdate.dispatch(_playerModel->seatNumber());
}

// The server asks to repeat the request later. Its answer contains the actions that it was still working on.
void PokerService::notReady(const TableData& data)
{
    if (_initialized)
        _actions->queueActions(data.actions, ++_answers, _table->revision);
    _table->revision = data.revision;
    _table->round = data.round;
    _processes->hearServerTime(data.serverTime);
    askAgain(*_table);
}

void PokerService::refused(const char* path, const std::string& message)
{
    _console->logDebug(std::string("[POKER] PokerService request: '") + path + "' received status:'FAIL' msg:'" + message
        + "' rev:'" + std::to_string(_lastTableData ? _lastTableData->revision : -1) + "' model rev "
        + std::to_string(_table->revision));
    const std::string_view asked = path;
    constexpr int triesToLeave = 5;
    if (asked == LEAVE && refusals(LEAVE) < triesToLeave)
        return retry(); // the player's chips are still on that table
    onPokerRefusedSignal.dispatch(path);
    if (message == dataModel::ResponsibleGamingDisplayContent::timeIsOver)
        return _leaveTable->dispatch();
    if ((asked == GET && refusals(GET) > 1) || (asked == LEAVE && refusals(LEAVE) > triesToLeave))
        return; // the player has seen a message already
    if (asked == PEEK || asked == "poker/reveal")
        return _console->logWarning(std::string("Failed to notify other players of ") + path);
    if (asked == SIT && _table->spectateSpecId > 0 && _table->spectateGameId > 0) {
        const JoinTableData watched{.specId = _table->spectateSpecId, .gameId = _table->spectateGameId};
        later(0, [this, watched] { onPokerSitFailSignal.dispatch(watched); });
        return;
    }
    const bool isWithoutTable = asked == SIT || asked == JOIN; // the player can only leave
    _showPopup->tell({.title = "PokerService Info",
        .message = message.empty() ? util::i18n::Translation::get("UI", "BaseService_8") : message,
        .useKes = true,
        .next = isWithoutTable ? _leaveTable.get() : nullptr});
}

void PokerService::left(bool isLate)
{
    _console->logDebug("REQUEST_LEAVE Response");
    const int32_t seat = _playerModel->seatNumber();
    _initialized = false;
    _playerModel->setSeatNumber(0);
    _playerModel->inGame = nullptr;
    if (isLate)
        return; // that table is closed, and chips for the next one may be chosen already
    _playerModel->fundAmount = 0;
    onPokerStandUpServiceSignal.dispatch(seat);
}

void PokerService::openJoinedTable(const TableData& data)
{
    _console->logDebug("[POKER] processRandomJoin");
    _play->dispatch({.specId = data.specId, .gameId = data.id}, MasterControlProgram::STATE_POKER_GAME, {.spectate = true});
}

}
