#include "slots/ZAZSlotsService.h"
#include "core/ConsoleModel.h"
#include "core/ErrorManager.h"
#include "core/IStatsController.h"
#include "core/ProgressTrackerModel.h"
#include "data/Json.h"
#include "doors/Accounts.h"
#include "doors/Drinks.h"
#include "doors/ResponsibleGaming.h"
#include "doors/Tracking.h"
#include "games/ActionCommands.h"
#include "games/ActionModel.h"
#include "games/GameMessages.h"
#include "games/MasterControlProgram.h"
#include "games/SlotsUtil.h"
#include "machines/SlotsBetResponse.h"
#include "records/SocialEvents.h"
#include "server/ServiceHub.h"
#include "server/SocialEventModel.h"
#include "server/VersionModel.h"
#include "slots/SlotsBankModel.h"
#include "texts/Translation.h"
#include "wiring/Injector.h"

namespace service {

using data::betable::SlotsBetResponse;
using dataModel::slots::SlotsBankData;

namespace {

constexpr const char *GET = "slots/get", *SPIN = "slots/dospin", *LEAVE = "slots/leave", *KEEP_ALIVE = "slots/keepalive",
                     *SIT = "slots/sit", *SIT_WITH_FRIEND = "slots/sitwithfriend", *SIT_AT_TOURNAMENT = "slots/sitAtTournament",
                     *REMATCH = "slots/rematch", *SKILL_GAME = "slots/skillGame";
constexpr const char* timeLimit = dataModel::ResponsibleGamingDisplayContent::timeIsOver;
constexpr double betweenKeepAlives = 30, longPoll = 30, aMoment = 3; // seconds
constexpr int pollPatience = 80'000; // milliseconds; the server answers a poll only when something has happened

std::string noAnswer()
{
    return util::i18n::Translation::get("UI", "BaseService_6");
}

// The reels need a symbol for each of their cells.
bool canStop(const SlotsBetResponse& spin)
{
    return !spin.window.empty() && !spin.window[0].empty()
        && std::ranges::all_of(spin.window, [&](const auto& row) { return row.size() == spin.window[0].size(); });
}

}

// Replaces a running poll. While another request is running, nothing is sent and the result is false.
template <class F> bool ZAZSlotsService::ask(const char* path, Value fields, F answered, Terms terms)
{
    const std::string running = getCurrentRequestBase();
    if (!running.empty() && running != GET && running != KEEP_ALIVE && !isAnswering()) {
        _console->logDebug(std::string("Suppressing ") + path + ".  Currently processing " + running);
        return false;
    }
    if (_bank->revision != 0) {
        if (!(_bank->id > 0) && path != SIT && path != SIT_WITH_FRIEND) {
            _console->logWarning(std::string("No machine to send ") + path + " from");
            return false;
        }
        _bank->addRevisions(fields, *_socialEvents);
        if (_bank->id > 0)
            fields.set("gameId", _bank->id);
    }
    post(path, std::move(fields), answered, patient(std::move(terms)));
    return true;
}

Terms ZAZSlotsService::patient(Terms terms)
{
    if (std::exchange(_isPatient, false))
        terms.patience = pollPatience;
    return terms;
}

void ZAZSlotsService::finish(const Value& answer)
{
    if (auto events = hub->serializer.fromObject<dataModel::event::socialEvents::SocialEventsData>(answer);
        events && !events->events.empty())
        _socialEvents->processSocialEvents(events->events);
    if (std::exchange(_leavesNext, false))
        leave();
}

void ZAZSlotsService::abort()
{
    _watch.cancel();
    if (getCurrentRequestBase() == SPIN) // if its answer is lost, only the record tells whether a free spin is used up
        _bank->awaitRecord();
    BaseService::abort();
    if (std::exchange(_leavesNext, false))
        leave();
}

// The seat doesn't exist any more after a 404, so the request isn't repeated.
void ZAZSlotsService::onLoadError(const net::HttpAnswer& answer)
{
    if (answer.status != 404)
        return BaseService::onLoadError(answer);
    _watch.cancel();
    const std::string missing = getCurrentRequestBase();
    if (missing == SIT || missing == SIT_WITH_FRIEND || missing == SIT_AT_TOURNAMENT)
        refuseSeat({}); // there is no machine yet that could tell the player
    else
        _failed->dispatchAsync("Game not found.");
    if (std::exchange(_leavesNext, false))
        leave();
}

void ZAZSlotsService::onRefusal(const std::string& path, const Response& response)
{
    if (path == REMATCH || path == SKILL_GAME)
        BaseService::onRefusal(path, response);
}

// Seats

void ZAZSlotsService::sit(int32_t specId)
{
    if (ask(SIT, Value::map(), &ZAZSlotsService::seated, {.query = {{"specId", specId}}}))
        watch();
}

void ZAZSlotsService::sitWithFriend(const std::string& friendId, int32_t specId)
{
    if (ask(SIT_WITH_FRIEND, Value::map(), &ZAZSlotsService::seated, {.query = {{"playerId", friendId}, {"specId", specId}}}))
        watch();
}

void ZAZSlotsService::sitAtTournament(int32_t specId, const std::string& friendId)
{
    enterTournament(friendId, Value::map(), {.query = {{"specId", specId}}});
}

void ZAZSlotsService::sitAtPremiumTournament(int32_t specId, int32_t entryId, const std::string& friendId)
{
    enterTournament(
        friendId, Value::map({{"specId", specId}, {"tournamentClass", enums::TournamentClass::PREMIUM}, {"entryId", entryId}}));
}

void ZAZSlotsService::sitAtTokenTournament(int32_t specId, const std::string& friendId)
{
    if (_progress)
        _progress->resetProgress(model::ProgressTrackerData::TOTAL_PROGRESS_SLOTS_TOURNAMENT);
    enterTournament(
        friendId, Value::map({{"specId", specId}, {"tournamentClass", enums::TournamentClass::TOKEN}, {"entryId", -1}}));
}

void ZAZSlotsService::enterTournament(const std::string& friendId, Value fields, Terms terms)
{
    if (!friendId.empty())
        fields.set("playerId", friendId);
    post(SIT_AT_TOURNAMENT, std::move(fields), &ZAZSlotsService::seated, patient(std::move(terms)));
    watch();
}

void ZAZSlotsService::tournamentRematch()
{
    ask(REMATCH, Value::map(), &ZAZSlotsService::finish);
}

void ZAZSlotsService::seated(const Value& answer, const Response& response)
{
    _watch.cancel();
    if (response.isOk())
        takeSeat(answer);
    else if (response.status == Response::FAIL_STATUS && response.message == timeLimit) {
        _hideLoading->dispatch();
        _returnToLobby->dispatch(); // an event of the server tells the player why
    } else
        refuseSeat(response.message);
    finish(answer);
}

void ZAZSlotsService::takeSeat(const Value& answer)
{
    const auto data = hub->serializer.fromObject<SlotsBankData>(answer["game"]);
    if (!data)
        return refuseSeat({});
    auto machine = _machines->getSlotsSpec(data->specId);
    if (!machine) // after a new login, the specs may have been replaced while the machine opened
        machine = _machines->getStartupDataSlotsSpec(data->specId);
    _bank->id = data->id;
    _bank->spec = machine;
    _bank->revision = data->revision;
    _bank->setState(data->state);
    _bank->lastSocialEventTime = data->lastSocialEventTime.isSet() ? data->lastSocialEventTime : data->serverTime;
    _bank->themeState = hub->serializer.fromObject<model::SlotThemeStateModel>(answer["themeState"]);
    _bank->machineState = nullptr;
    if (Value state = answer["machineState"];
        machine && !machine->slotMachineStateClass.empty() && state.kind() == Value::Kind::Map) {
        state.set("_type", machine->slotMachineStateClass);
        _bank->machineState = hub->serializer.fromNamed<dataModel::slots::SlotMachineState>(state, "dataModel.slots");
    }

    _playerModel->tableCurrency = _bank->currency();
    for (const auto& [userId, player] : data->players) {
        _bank->addPlayer(player->seatNumber, player);
        if (player->playerId == _playerModel->playerId)
            _playerModel->setTableBalance(isSet(player->chips) ? player->chips : 0);
    }
    _actions->clearActionQueue(); // an answer to the last machine may have come after the player left it
    if (!data->actions.empty()) // actions from before the player sat down aren't played back
        _actions->lastActionRevision = data->actions.back()->revision;

    _playerModel->validLineBets.clear();
    for (const Value& bet : answer["validLineBets"].items())
        _playerModel->validLineBets.push_back(bet.toInt32());
    _playerModel->defaultLineBet = answer["defaultLineBet"].toInt32();
    auto game = make<dataModel::GameReference>();
    game->gameSpecClass = dataModel::GameReference::SLOTS_SPEC;
    game->gameId = uint32_t(data->id);
    game->gameSpecId = uint32_t(data->specId);
    _playerModel->inGame = _playerModel->lastGame = game;
    _playerModel->atTable(uint32_t(data->id));
    _playerModel->lastSpecPlays[data->specId] = epochNow();

    if (_bank->isInTournament() && data->state == SlotsBankData::WAIT_TOURNAMENT_START_STATE) {
        const std::string soon = "SlotsTournamentSoonAction";
        auto last = std::find_if(
            data->actions.rbegin(), data->actions.rend(), [&](const auto& each) { return each->action() == soon; });
        if (last != data->actions.rend() && _injector->has<signals::ActionCommandSignal>(soon))
            _injector->get<signals::ActionCommandSignal>(soon).dispatch(**last);
    }
    if (auto offer = hub->serializer.fromObject<dataModel::social::GiftOffer>(answer["giftOffer"]))
        _bank->pendingGiftOffer = offer;
    if (auto offer = hub->serializer.fromObject<dataModel::social::GiftOffer>(answer["buyOffer"]))
        _bank->pendingBuyOffer = offer;
    sitSuccessfulSignal.dispatch();
}

// The player is still waiting behind the loading view or the splash, so the message leads back to the lobby.
void ZAZSlotsService::refuseSeat(const std::string& message)
{
    _stats->event({"Slots", "sit", "error"});
    _console->logError("Fail: " + message);
    _hideLoading->dispatch();
    games::sendAway(
        *_showPopup, util::i18n::Translation::get("UI", "SitHandler_5"), message.empty() ? noAnswer() : message, *_returnToLobby);
    if (_players)
        // The price of a tournament may have been deducted from the shown balance, but was not paid.
        _players->forceUpdatePlayerData();
}

bool ZAZSlotsService::leave()
{
    if (halt || !(_bank->id > 0))
        return false;
    _leavesNext = !ask(LEAVE, Value::map(), &ZAZSlotsService::left);
    return true;
}

void ZAZSlotsService::left(const Value& answer)
{
    _watch.cancel();
    for (const auto& [currency, amount] : answer["currencies"].entries())
        _playerModel->updateCurrency(currency, amount.toNumber());
    _playerModel->inGame = nullptr;
    _bank->id = 0; // the machine can be touched until the loading view covers it, but it can't spin any more
    _bank->stopSlotsBankUpdate(); // without a seat a poll would return to the lobby a second time
    if (_players && !_bank->isInTournament())
        _players->updatePlayerDataWhenReady(); // with the torches that were found here
    finish(answer);
    later(0, [this] {
        if (_mcp->isCurrentStateSlots() && !_mcp->isCurrentStateLobby())
            _mcp->setState(_mcp->serverLeaveState());
    });
}

const char* ZAZSlotsService::questionBeforeLeaving() const
{
    return _playerModel->tournamentStarted ? "leave_table_confirm_tournament_message" : nullptr;
}

// Spins

void ZAZSlotsService::bet(double lineBet, const Paylines& paylines, double bankId)
{
    if (_isApplyingBank)
        throw std::logic_error("Request spin while handling get response.");
    Value lines = Value::list();
    for (const auto& payline : paylines) {
        Value rows = Value::list();
        for (int32_t row : payline)
            rows.add(row);
        lines.add(rows);
    }
    const auto* machine = dynamic_cast<const dataModel::spec::SlotMachineSpec*>(_bank->spec.get());
    const double price = lineBet * double(paylines.size()) * (machine ? machine->betMultiplier : 1);
    if (!spin(Value::map(
                  {{"wager", lineBet}, {"lines", json::write(lines)}, {"specId", _bank->specId()}, {"responseEncoding", AMF}}),
            bankId, price))
        return;
    _playerModel->counters["Slots.spin"] += 1;
    if (_adjust)
        _adjust->trackBet();
}

void ZAZSlotsService::freeSpin(double bankId)
{
    spin(Value::map({{"free", true}}), bankId);
}

void ZAZSlotsService::socialSpin(double bankId)
{
    spin(Value::map({{"social", true}}), bankId);
}

bool ZAZSlotsService::spin(Value fields, double bankId, double price)
{
    if (_version->pendingReset())
        return false;
    fields.set("bankId", bankId);
    fields.set("requestId", epochNow());
    if (ask(SPIN, std::move(fields), &ZAZSlotsService::spun)) {
        watch();
        if (price > 0)
            _playerModel->tableChips().spend(price);
    }
    _lastKeepAlive = epochNow();
    return true;
}

// Repeats a spin, or the request for a seat, if there is no answer. The server recognises it and executes it only once.
void ZAZSlotsService::watch()
{
    _watch = timeout(MAX_SPIN_REQUEST_TIME, [this, watched = getCurrentRequestBase()] {
        _console->logDebug("last spin action timedout");
        if (getCurrentRequestBase() == watched)
            tryRetry();
    });
}

void ZAZSlotsService::spun(const Value& answer, const Response& response)
{
    _watch.cancel();
    if (response.status == Response::FAIL_STATUS) {
        if (response.message == TOO_FAST) {
            retry();
            return watch();
        }
        _stats->event({"Slots", "spin", "error"});
        hub->errors->reportClientError({.name = "ZAZSlotService REQUEST_SPIN error", .message = response.message});
    }
    const Class& type = _responseClass ? *_responseClass : classOf<SlotsBetResponse>();
    const Ref<Object> record = hub->serializer.fromObject(answer["spin"], type);
    const auto* spin = static_cast<const SlotsBetResponse*>(record.get());
    if (spin && canStop(*spin))
        apply(*spin);
    else if (response.status != Response::FAIL_STATUS) // without a result the reels would turn for ever
        _failed->dispatchAsync(noAnswer());
    if (_playerModel->slotsPlayer)
        _playerModel->slotsPlayer->lastSpinTime = {epochNow()};
    applyBank(answer, response);
    finish(answer);
}

// The win and the chips from drinks are held back until the reels have stopped. The balances of the answer don't contain the
// chips from drinks, so they are added here.
void ZAZSlotsService::apply(const SlotsBetResponse& spin)
{
    const double drinks = spin.getTotalDrinkPayout(), won = spin.payout + drinks;
    if (isSet(spin.endingChips) && isSet(won))
        _playerModel->tableChips().set(spin.endingChips + drinks, won);
    if (isSet(spin.finalChips) && isSet(won) && !_bank->isInTournament())
        _playerModel->chips.set(spin.finalChips + drinks, won);
    if (isSet(spin.endingXp) && spin.endingXp != 0)
        _playerModel->setXp(toUint32(spin.endingXp - spin.xp));

    auto& freeSpins = _bank->getFreeSpins(spin.specId);
    const bool isPlayed = spin.spinType == SlotsBetResponse::SPINTYPE_FREE; // one of the series: it no longer counts
    if (isPlayed)
        freeSpins.totalWinnings += spin.spinPayout(); // even if the player leaves before the reels stop
    else if (freeSpins.spins <= 0)
        freeSpins.totalWinnings = 0; // something is left of the last series if the player left during its last spin
    if (spin.freeSpinsAwarded > 0) {
        freeSpins.payLines.clear();
        for (const auto& outcome : spin.outcomes)
            freeSpins.payLines.push_back(outcome->payline.value_or(std::vector<int32_t>()));
        freeSpins.wager = spin.wager;
        freeSpins.spins += spin.freeSpinsAwarded - int32_t(isPlayed);
    } else if (spin.freeSpinsRemaining >= 0) {
        freeSpins.spins = spin.freeSpinsRemaining;
    }
    _spun->dispatchAsync(spin);
    if (spin.machineState && _playerModel->slotsPlayer)
        _playerModel->slotsPlayer->themeState[spin.specId] = spin.machineState;
}

// The bank

void ZAZSlotsService::getSlotsBank()
{
    // When a tournament begins or ends, its news don't wait for a poll that was sent before and may be lost.
    const bool isDue = _bank->isInTournament() && _bank->lastUpdate == 0 && getCurrentRequestBase() == GET;
    if ((isProcessing() && currentRequestLoadTime() <= (isDue ? aMoment : longPoll)) || secondsToRepeat(GET) > 0)
        return;
    if (isProcessing() && !isDue)
        _console->logWarning("Current Request " + getCurrentRequestBase() + " time exceeded 30 seconds");
    _isPatient = true;
    if (_bank->id > 0 && epochNow() - _bank->lastUpdate > MS_SINCE_LAST_UPDATE_FOR_NEW_POLL)
        ask(GET, Value::map(), &ZAZSlotsService::bankArrived, {.isQuiet = true});
    _bank->lastUpdate = std::max(_bank->lastUpdate, 1.); // 0 means due, and such a poll is sent only once
}

void ZAZSlotsService::bankArrived(const Value& answer, const Response& response)
{
    if (refusals(GET) <= 1) // otherwise the player has seen a message already
        applyBank(answer, response);
    finish(answer);
}

void ZAZSlotsService::applyBank(const Value& answer, const Response& response)
{
    struct Guard {
        bool& is;
        ~Guard() { is = false; }
    } guard{_isApplyingBank};
    _isApplyingBank = true;
    if (response.isOk()) {
        if (const auto data = hub->serializer.fromObject<SlotsBankData>(answer["game"]))
            takeBank(*data);
    } else if (response.status == Response::FAIL_STATUS) {
        if (response.message == timeLimit)
            _leaveTable->dispatch();
        else if (answer["code"].toInt32() == 404) {
            _returnToLobby->dispatch();
            games::tellOfReturn(*_showPopup);
        } else
            _failed->dispatchAsync(response.message.empty() ? noAnswer() : response.message);
    }
}

void ZAZSlotsService::takeBank(const SlotsBankData& data)
{
    if (data.revision > _bank->revision) {
        const int32_t before = _bank->revision;
        _bank->id = data.id;
        _bank->lastUpdate = epochNow();
        checkSeats(data);
        _actions->queueActions(data.actions, ++_answers, before);
        _bank->revision = data.revision;
    }
    _bank->takeSocialEvents(data);
}

void ZAZSlotsService::checkSeats(const SlotsBankData& data)
{
    const std::string& me = _playerModel->identity() ? _playerModel->identity()->userId : hub->userId();
    if (!data.players.has(me)) {
        _console->logError("Player is NOT in SlotsBankResponse");
        _leaveTable->dispatchAsync();
    }
    const bool somebodySits = std::ranges::any_of(
        data.actions, [](const auto& each) { return dynamic_cast<const dataModel::action::SlotsSitAction*>(each.get()); });
    for (const auto& [userId, player] : data.players) {
        auto* seated = _bank->playerAt(player->seatNumber);
        if (seated && seated->userId == player->userId) {
            seated->activeDrinks = player->activeDrinks;
            seated->tournamentClass = player->tournamentClass; // who stays for another tournament pays for it in chips
            seated->tournamentEntryId = player->tournamentEntryId;
            if (_drinks && player->userId == me)
                _drinks->onDrinkUpdate.dispatch(player->seatNumber);
        } else if (!somebodySits) { // otherwise a queued SlotsSitAction sets the seat
            if (seated)
                _bank->removePlayer(player->seatNumber);
            _bank->addPlayer(player->seatNumber, player);
        }
    }
}

void ZAZSlotsService::keepAlive()
{
    if (epochNow() - _lastKeepAlive < betweenKeepAlives * 1000 || !(_bank->id > 0))
        return;
    ask(KEEP_ALIVE, Value::map(), &ZAZSlotsService::finish, {.mayFail = true});
    _lastKeepAlive = epochNow();
    _version->pendingReset();
}

void ZAZSlotsService::startAutoKeepAlive()
{
    if (_autoKeepAlives++ == 0)
        _autoKeepAlive = every(betweenKeepAlives, &ZAZSlotsService::keepAlive);
}

void ZAZSlotsService::stopAutoKeepAlive()
{
    if (--_autoKeepAlives > 0)
        return;
    _autoKeepAlive.cancel();
    _autoKeepAlives = 0;
}

void ZAZSlotsService::skillGameRequest(const Value& fields)
{
    post(SKILL_GAME, fields, &ZAZSlotsService::skillGameAnswered, patient());
}

void ZAZSlotsService::skillGameAnswered(const Value& answer)
{
    skillGameSignal.dispatch(answer);
    finish(answer);
}

}
