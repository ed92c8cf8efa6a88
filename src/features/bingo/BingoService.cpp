#include "bingo/BingoService.h"
#include "base/Log.h"
#include "bingo/BingoPollService.h"
#include "bingo/BingoTemplateView.h"
#include "core/ConsoleModel.h"
#include "doors/ResponsibleGaming.h"
#include "games/MasterControlProgram.h"
#include "records/IDelayedEvent.h"
#include "records/IGameSpecs.h"
#include "server/DelayedEventsModel.h"
#include "server/LoginModel.h"
#include "server/ServiceHub.h"
#include "view/ViewLayerManager.h"

namespace service {

using namespace dataModel::bingo;
using dataModel::GameReference;
using dataModel::Response;
using model::BingoRoomModel;
using model::MasterControlProgram;

// Repeated requests keep their number, so that the server recognises them and doesn't charge the player twice.
BingoService::BingoService()
{
    queuesRequests = repeatsRequests = true;
    maxErrorRetries = 3;
}

void BingoService::postConstruct()
{
    BasePlayerService::postConstruct();
    listen(_mcp->onChangeStateSignal, &BingoService::stateChanged);
    listen(_players->onReady(), [this] { hidePrizes(); });
}

// Balances

void BingoService::spend(const Price& price)
{
    _playerModel->spend(price.currency, price.amount);
    if (price.amount > 0)
        _lastPayments[price.currency] = hub->order.lastRequest;
}

// A record that the server writes between two acts of the player knows only the first price: the second one would come back for a
// moment. So ask for it when all of them are answered.
void BingoService::learn(double pause)
{
    constexpr double betweenLooks = 0.1; // seconds
    _learning = later(pause, [this] { isAwaited() ? learn(betweenLooks) : _players->forceUpdatePlayerData(); });
}

// The server pays prizes at once. They are held back from the shown balances until the player has seen the results.
void BingoService::hidePrizes()
{
    const bool isHiding = _room->hidesPrizes && _room->playerState;
    if (!std::exchange(_isHiding, isHiding) && !isHiding)
        return; // don't call holdBack(0) then: another game may be holding back its own wins
    // The record says how much of it was won: the last answer from the hall may know more prizes, or fewer. If the player
    // has paid since it was asked for, its balance doesn't count, see Balance::spend().
    const auto hide = [&](const char* currency, const char* counter) {
        if (isHiding && hub->order.answering.value_or(INFINITY) < _lastPayments[currency])
            return;
        const double* counted = _playerModel->counters.find(counter);
        double won = isHiding && counted ? *counted : 0;
        if (isHiding && !counted) { // by another server
            for (const auto& [kind, amount] : _room->playerState->roundResults)
                won += kind.ends_with(currency) ? amount : 0;
        }
        _playerModel->balanceOf(currency)->holdBack(won);
    };
    hide("CHIPS", "Bingo.wonChips");
    hide("BINGO_BEANS", "Bingo.wonBeans");
}

void BingoService::refused(const std::string& what, const Response& answer) const
{
    log(Level::ERROR, what + answer.message);
}

// An answer without the requested data counts as refused, whatever its status is.
template <class A> static bool isRefusal(const A& answer)
{
    if (answer.status == Response::FAIL_STATUS)
        return true;
    if constexpr (std::same_as<A, BuyCardsResponse>)
        return !answer.playerState || answer.playerState->cards.empty();
    else if constexpr (requires { answer.playerState; } && !std::same_as<A, BingoMiniGameResponse>)
        return !answer.playerState;
    return false;
}

static bool isInHall(const std::string& state)
{
    return state == MasterControlProgram::STATE_BINGO_GAME || state == MasterControlProgram::STATE_BINGO_PLAYER_LEAVE;
}

template <class A>
void BingoService::ask(const char* path, Fields fields, const Price& price, Handler<A> answered, Callback<> refused, Terms terms)
{
    if (halt)
        return;
    const auto heard = [this, isPaid = price.amount > 0, answered, refused, visit = _visit](const A& answer) {
        const bool isRefused = isRefusal(answer);
        if (isPaid || isRefused)
            learn(); // the answers don't contain the new balance
        if (visit != _visit || !isInHall(_mcp->currentState())) // a new login or an error ends the visit without leave()
            return;
        (this->*answered)(answer);
        if (isRefused && refused)
            refused();
    };
    post(path, std::move(fields), heard, std::move(terms));
    spend(price);
}

// Entering and leaving a hall

void BingoService::lobby()
{
    post("bingo/lobby", [this](const BingoLobbyResponse& answer) {
        if (std::exchange(_wasInHall, false))
            _players->forceUpdatePlayerData(); // the player's cards may have won after the visit
        lobbyUpdateSignal.dispatch(answer.playerCount);
    });
}

void BingoService::setupGame(int32_t specId)
{
    constexpr double onTheWay = 1; // seconds; no delay for players who haven't seen the lobby's help yet
    const auto spec = _specs->getSpec<BingoRoomModel::Spec>(specId);
    if (!spec) {
        log(Level::ERROR, "There is no bingo hall " + std::to_string(specId));
        _leaveTable->dispatch();
        return;
    }
    const auto show = [this, spec] {
        if (_mcp->currentState() != MasterControlProgram::STATE_BINGO_GAME) // the player has been called back to the lobby
            return;
        const auto hall = make<view::BingoTemplateView>(
            spec->id, model::LoginModel::isPhone() && !spec->phoneLayout.empty() ? spec->phoneLayout : spec->mainLayout);
        _view = hall.get();
        _layers->layerAddChild(view::Layer::GAME, hall);
    };
    _entry.cancel();
    if (_playerModel->hasSeenHelp("BingoMap"))
        _entry = later(onTheWay, show);
    else
        show();
}

// If the player goes back before the hall's view exists, no mediator handles this state: leave the table here.
void BingoService::stateChanged()
{
    const std::string& state = _mcp->currentState();
    if (state != MasterControlProgram::STATE_BINGO_GAME)
        _entry.cancel();
    if (state == MasterControlProgram::STATE_BINGO_PLAYER_LEAVE && !_view)
        later(0, [this] { _leaveTable->dispatch(); });
}

void BingoService::match(int32_t specId)
{
    ++_visit;
    _room->forgetVisit();
    ask("bingo/match", {{"specId", specId}}, {}, &BingoService::matched);
}

void BingoService::matched(const BingoRoomResponse& answer)
{
    if (answer.status == Response::FAIL_STATUS || !answer.game) {
        refused("Match Failed: ", answer);
        _leaveTable->dispatch(); // without a place in the hall the screen would stay empty
        return;
    }
    try {
        enter(*answer.game);
    } catch (...) {
        _console->logDebug("processMatch error sitResponse.specId: " + std::to_string(answer.game->specId)
            + " gameID: " + std::to_string(_room->id));
        throw;
    }
}

void BingoService::enter(const BingoRoomData& game)
{
    _wasInHall = true;
    _room->id = game.id;
    _room->spec = Ref<const dataModel::spec::BaseSpec>(_specs->getSpec<BingoRoomModel::Spec>(game.specId).get());
    _room->revision = game.revision;
    _room->setBallsCalled(game.ballsCalled);
    _room->totalCardCount = game.totalCardCount;
    _room->setServerState(game.state);
    _room->idleRounds = 0;
    _room->enterClientState();
    for (const auto& [id, player] : game.players) {
        if (!player)
            continue;
        _room->addPlayer(*player);
        _room->totalPlayers += player->cardsInPlay > 0;
    }
    auto reference = make<GameReference>();
    reference->gameSpecClass = GameReference::BINGO_SPEC;
    reference->gameSpecId = uint32_t(game.specId);
    reference->gameId = uint32_t(game.id);
    _playerModel->inGame = _playerModel->lastGame = reference;
    _playerModel->atTable(uint32_t(game.id));
    _playerModel->lastSpecPlays[game.specId] = epochNow();
    _matchComplete->dispatch();
    _poll->startPolling();
}

const char* BingoService::questionBeforeLeaving() const
{
    return _room->cards.empty() ? nullptr : "leave_bingo_table_confirm_message";
}

bool BingoService::leave()
{
    ++_visit;
    _room->hidesPrizes = false;
    hidePrizes();
    _entry.cancel();
    _poll->stopPolling();
    _console->logDebug("REQUEST_LEAVE Response");
    later(0, [this] {
        if (isInHall(_mcp->currentState()))
            _mcp->setState(MasterControlProgram::STATE_BINGO_SERVER_LEAVE);
    });
    return true;
}

// Cards

void BingoService::buyCards(int32_t count, const Price& price)
{
    ask("bingo/buycards", {{"gameId", _room->id}, {"count", count}}, price, &BingoService::cardsBought,
        bind([this] { cardsRefused.dispatch(); }));
}

// Cards that were ordered during the last round are deducted from the balance here, not with the request.
void BingoService::cardsBought(const BuyCardsResponse& answer)
{
    const int32_t numPending = std::exchange(_room->pendingCardPurchaseCount, 0);
    if (isRefusal(answer)) {
        refused("Buy cards failed. Client thought state was: " + _room->state()
                + " for game ID: " + std::to_string(int(_room->id)) + " ",
            answer);
        if (answer.message == dataModel::ResponsibleGamingDisplayContent::timeIsOver)
            _leaveTable->dispatch();
        return;
    }
    later(0, [this] { _room->doIntroSignal.dispatch(); });
    const BingoRoomModel::Spec* spec = _room->locationSpec();
    if (spec && numPending > 0) {
        spend({spec->currency(), spec->cardCost * numPending});
        _players->forceUpdatePlayerData();
    }
    _room->setCards(answer.playerState->cards);
    _room->currentPowerup = answer.playerState->currentPowerup;
    _room->playerState = answer.playerState;
    _room->showEndOfRound = _room->hidesPrizes = true;
    _room->idleRounds = 0;
    if (spec && spec->tutorial)
        _buyComplete->dispatch(true);
    _room->setClientState(_room->state() == BingoRoomModel::STATE_BALL_CALLING
            ? BingoRoomModel::CLIENT_STATE_IN_PLAY
            : BingoRoomModel::CLIENT_STATE_WAITING_FOR_ROUND_START);
}

// The answers to acts of the last moment come when the round is over. They belong to its results, unless the request has arrived
// so late that the server tells of the next round.
void BingoService::keepState(BingoPlayerState& state)
{
    if (_room->playerState && _room->playerState->roundNumber != state.roundNumber)
        return;
    if (_room->cards.empty())
        state.powerupNotches = 0; // the next round begins with an empty meter
    _room->playerState = &state;
}

void BingoService::daub(int32_t cardNumber, int32_t number)
{
    ask("bingo/daub", {{"gameId", _room->id}, {"cardNumber", cardNumber}, {"number", number}}, {}, &BingoService::daubed,
        bind([this, cardNumber, number] { daubRefused.dispatch(cardNumber, number); }));
}

void BingoService::daubed(const DaubResponse& answer)
{
    if (isRefusal(answer))
        refused("Daubbing card failed: ", answer);
    else {
        keepState(*answer.playerState);
        if (!_room->cards.empty()) { // otherwise the round has ended meanwhile, and the player can buy cards for the next one
            _room->powerupReady = answer.playerState->powerupReady;
            _room->setCards(answer.playerState->cards);
            _daubbed->dispatch();
        }
        constexpr double untilPause = 1; // seconds without a mark
        if (answer.chipsAmount > 0)
            learn();
        else if (answer.xpAmount > 0) // not at once: with several marks in a row one request is enough
            learn(untilPause);
        if (answer.bingoed)
            _refreshCards->dispatch();
    }
    constexpr double untilHeard = 0.1; // seconds, so that the events of this answer are queued before
    later(untilHeard, [this] { _delayedEvents->processDelayedEvents(dataModel::event::FLAG_ONAWARD); });
}

void BingoService::buyCatchUp(const Price& price)
{
    ask("bingo/catchup", {{"gameId", _room->id}}, price, &BingoService::caughtUp, bind([this] { catchUpRefused.dispatch(); }));
}

void BingoService::caughtUp(const CatchUpResponse& answer)
{
    if (!isRefusal(answer))
        daubed(answer);
}

// On a slow line, many marks may wait to be sent. The claim doesn't wait for them: it would come too late for a prize.
void BingoService::bingo(int32_t cardNumber)
{
    ask("bingo/bingo", {{"gameId", _room->id}, {"cardNumber", cardNumber}}, {}, &BingoService::judged,
        bind([this, cardNumber] { bingoRefused.dispatch(cardNumber); }), {.goesFirst = true});
}

void BingoService::judged(const BingoResponse& answer)
{
    if (isRefusal(answer))
        return refused("Bingo-ing card failed: ", answer);
    for (const auto& card : answer.playerState->cards) {
        if (card && card->cardNumber == answer.cardNumber && _room->card(answer.cardNumber)) {
            card->daubMap = _room->card(answer.cardNumber)->daubMap;
            _room->cards[size_t(answer.cardNumber) - 1] = card;
        }
    }
    keepState(*answer.playerState);
    _refreshCards->dispatch();
}

void BingoService::buyUpsellCard(int32_t cardNumber)
{
    std::string balls;
    for (const int32_t ball : _room->ballsCalled())
        balls += (balls.empty() ? "" : ",") + std::to_string(ball);
    ask("bingo/buyupsellcard", {{"gameId", _room->id}, {"ballsCalled", "[" + balls + "]"}, {"cardNumber", cardNumber}}, {},
        &BingoService::upsellBought);
}

void BingoService::upsellBought(const BuyUpsellCardResponse& answer)
{
    if (isRefusal(answer))
        return refused("Buying Upsell Card Failed: ", answer);
    _room->playerState = answer.playerState;
    for (const auto& card : answer.playerState->cards) {
        if (!card || card->cardNumber != answer.cardNumber || !card->purchased || !_room->card(answer.cardNumber))
            continue;
        card->daubMap = _room->card(answer.cardNumber)->daubMap;
        _room->cards[size_t(answer.cardNumber) - 1] = card;
        _buyUpsell->dispatch();
        learn(); // the answer doesn't contain the price
    }
}

// Powerups

// Uses the powerup on the meter. If the player owns any of this kind, one of them is taken from the inventory.
void BingoService::powerup()
{
    const int32_t id = _room->currentPowerup ? _room->currentPowerup->specId : 0;
    const auto* kind = std::ranges::find(model::powerupKinds, id, &model::PowerupKind::specId);
    if (halt || kind == std::end(model::powerupKinds))
        return;
    const bool isOwn = _playerModel->inventory.has(kind->specClass, id);
    if (isOwn)
        _playerModel->inventory.removeSpec(kind->specClass, id);
    _room->isPowerupInUse = true;
    ask("bingo/powerup", {{"gameId", _room->id}}, {}, &BingoService::powerupUsed, bind([this, kind, isOwn] {
        if (isOwn)
            _playerModel->inventory.addSpec(kind->specClass, kind->specId);
        _refreshCards->dispatch(); // shows the meter as full again
    }));
}

void BingoService::powerupUsed(const ConsumePowerupResponse& answer)
{
    _room->isPowerupInUse = false;
    if (isRefusal(answer))
        return refused("Consume Powerup Response Failed: ", answer);
    const bool isDynamite = _room->currentPowerup && _room->currentPowerup->specId == model::dynamite;
    answer.playerState->powerupNotches = 0;
    keepState(*answer.playerState);
    _room->powerupReady = false;
    for (const auto& changed : answer.playerState->cards) {
        auto* card = changed ? _room->card(changed->cardNumber) : nullptr;
        if (!card)
            continue;
        card->daubs = changed->daubs;
        card->specialSquares = changed->specialSquares;
        card->bingoed = changed->bingoed;
        if (isDynamite && changed->explosionCenter != -1) {
            card->explosionCenter = changed->explosionCenter;
            _room->explosionReady = true;
        }
    }
    _room->currentPowerup = answer.playerState->currentPowerup;
    if (answer.bingoed)
        _refreshCards->dispatch();
    _refreshCards->dispatch();
}

void BingoService::buyPowerup(int32_t package, const Price& price)
{
    if (halt)
        return;
    post("bingo/buypowerup", {{"gameId", 0}, {"powerUpGroup", package}}, [this](const BuyPowerupResponse& answer) {
        if (answer.status != Response::FAIL_STATUS)
            _playerModel->inventory = answer.inventory;
        _players->forceUpdatePlayerData();
        _powerupBought->dispatch();
    });
    spend(price);
}

void BingoService::betMiniGame(const Price& price)
{
    if (halt)
        return;
    ask<BingoMiniGameResponse>(
        "bingo/minigame", {{"gameId", _room->id}, {"specId", _room->specId()}}, {}, &BingoService::reelsTurned);
    spend(price); // not passed to ask(), which would reload the balance and show the win before the reels stop
}

void BingoService::reelsTurned(const BingoMiniGameResponse& answer)
{
    _room->lastMiniGameWin = toInt32(answer.reward);
    _room->lastMiniGameCurrency = answer.currency;
    _miniGame->dispatch();
}

void BingoService::powerupCheat(int32_t powerup)
{
    if (!(_room->id > 0))
        return;
    ask<PowerupCheatResponse>(
        "bingo/powerupcheat", {{"gameId", _room->id}, {"specId", powerup}}, {}, &BingoService::powerupWished);
}

void BingoService::powerupWished(const PowerupCheatResponse& answer)
{
    if (!answer.playerState)
        return;
    _room->currentPowerup = answer.playerState->currentPowerup;
}

}
