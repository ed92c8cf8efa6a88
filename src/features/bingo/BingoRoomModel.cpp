#include "bingo/BingoRoomModel.h"
#include "core/ConsoleModel.h"

namespace model {

namespace {

std::string shown(const std::string& state)
{
    return state.empty() ? "null" : state;
}

}

// States

void BingoRoomModel::setServerState(const std::string& next)
{
    const std::string old = state(), now = next;
    setState(now);
    _console->logDebug("== CHANGING BINGO SERVER STATE FROM " + shown(old) + " TO " + now);
    const bool isStarting = now == STATE_ROUND_STARTS || (now == STATE_BALL_CALLING && !cards.empty()); // the cards may come late
    if (isStarting && _clientState == CLIENT_STATE_WAITING_FOR_ROUND_START)
        setClientState(CLIENT_STATE_IN_PLAY);
    else if (now == STATE_INITIAL_STATE || now == STATE_WAITING_FOR_PLAYERS) {
        if (!old.empty()) {
            waitingForPlayersSignal.dispatch();
            if (_clientState == CLIENT_STATE_CAN_PURCHASE_NEXT_ROUND)
                setClientState(CLIENT_STATE_CAN_PURCHASE);
        }
        roundCountdown();
    } else if (now == STATE_END_OF_ROUND) {
        if (_clientState == CLIENT_STATE_IN_PLAY)
            setClientState(CLIENT_STATE_END_OF_PLAY);
        if (!cards.empty() && std::exchange(showEndOfRound, false) && playerState)
            resultsDueSignal.dispatch();
        newGame();
    }
    serverStateChangedSignal.dispatch(old, now);
}

void BingoRoomModel::setClientState(const std::string& next)
{
    const std::string old = std::exchange(_clientState, next), now = next;
    _console->logDebug("== CHANGING BINGO CLIENT STATE FROM " + shown(old) + " TO " + now);
    if (old == CLIENT_STATE_CAN_PURCHASE && now == CLIENT_STATE_CAN_PURCHASE_NEXT_ROUND)
        ++idleRounds;
    clientStateChangedSignal.dispatch(old, now);
}

void BingoRoomModel::enterClientState()
{
    const std::string& now = state();
    const bool isOpen = now == STATE_WAITING_FOR_PLAYERS || now == STATE_WAITING_FOR_ROUND_START || now == STATE_ROUND_STARTS
        || (now == STATE_BALL_CALLING && locationSpec() && int(_balls.size()) < locationSpec()->buyCardCutoff());
    setClientState(isOpen ? CLIENT_STATE_CAN_PURCHASE : CLIENT_STATE_CAN_PURCHASE_NEXT_ROUND);
}

bool BingoRoomModel::canPurchaseCards() const
{
    const std::string& now = state();
    if (!cards.empty())
        return false;
    if (now == STATE_BALL_CALLING)
        return locationSpec() && int(_balls.size()) < locationSpec()->buyCardCutoff();
    return now == STATE_ROUND_STARTS || now == STATE_WAITING || now == STATE_WAITING_FOR_PLAYERS
        || now == STATE_WAITING_FOR_ROUND_START;
}

// The round

void BingoRoomModel::setBallsCalled(std::vector<int32_t> balls)
{
    _balls = std::move(balls);
    ballsCalledUpdatedSignal.dispatch();
}

void BingoRoomModel::addBallCall(int32_t ball)
{
    _balls.push_back(ball);
    if (_clientState == CLIENT_STATE_CAN_PURCHASE && locationSpec() && int(_balls.size()) >= locationSpec()->buyCardCutoff())
        setClientState(CLIENT_STATE_CAN_PURCHASE_NEXT_ROUND);
    ballCalledSignal.dispatch();
}

void BingoRoomModel::setBingosCalled(std::vector<Ref<const BingoCall>> bingos)
{
    _bingos = std::move(bingos);
    bingosCalledUpdatedSignal.dispatch();
}

void BingoRoomModel::addBingoCall(const BingoCall& bingo)
{
    _bingos.push_back(&bingo);
    bingoCalledSignal.dispatch();
}

void BingoRoomModel::newGame()
{
    players.clear();
    cards.clear();
    forgetRound();
    resetGameSignal.dispatch();
}

void BingoRoomModel::forgetRound()
{
    totalCardCount = totalPlayers = 0; // first, because the board counts the bingos left when their list changes
    setBallsCalled({});
    setBingosCalled({});
}

void BingoRoomModel::forgetVisit()
{
    stopCountdown();
    id = 0;
    revision = -1;
    setState({});
    _clientState.clear();
    players.clear();
    cards.clear();
    _balls.clear();
    _bingos.clear();
    totalCardCount = totalPlayers = cardsToPurchase = pendingCardPurchaseCount = idleRounds = 0;
    playerState = nullptr;
    currentPowerup = nullptr;
    powerupReady = isPowerupInUse = explosionReady = showEndOfRound = hidesPrizes = false;
}

const BingoRoomModel::Player* BingoRoomModel::getPlayerByID(std::string_view id) const
{
    const auto* found = players.find(id);
    return found ? found->get() : nullptr;
}

void BingoRoomModel::addPlayer(const Player& player)
{
    players[player.userId] = &player;
    addPlayerSignal.dispatch(player);
}

// The player's cards

void BingoRoomModel::setCards(std::vector<Ref<Card>> next)
{
    std::erase(next, nullptr);
    for (const auto& each : next) {
        if (const Card* old = card(each->cardNumber); old && old->round == each->round && each->daubMap.isEmpty())
            each->daubMap = old->daubMap;
    }
    cards = std::move(next);
}

BingoRoomModel::Card* BingoRoomModel::card(int32_t cardNumber) const
{
    return cardNumber < 1 || size_t(cardNumber) > cards.size() ? nullptr : cards[size_t(cardNumber) - 1].get();
}

// The countdown

void BingoRoomModel::roundCountdown()
{
    _countsSince = now();
    _countdown = every(1, [this] { _timerUpdate->dispatch(); });
}

void BingoRoomModel::stopCountdown()
{
    msLeft = 0;
    _countdown.cancel();
}

int32_t BingoRoomModel::secondsLeft() const
{
    return toInt32(std::floor(msLeft / 1000 - std::round(now() - _countsSince)));
}

}
