#include "poker/PokerTableModel.h"
#include "core/ConsoleModel.h"
#include "games/ActionModel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include <algorithm>
#include <numeric>

namespace model {

const dataModel::spec::PokerTableSpec* PokerTableModel::tableSpec() const
{
    return dynamic_cast<const dataModel::spec::PokerTableSpec*>(spec.get());
}

int PokerTableModel::numCanRaise() const
{
    return int(std::ranges::count_if(_seats, [this](const auto& each) {
        const Player* player = getPlayer(each.second->playerId);
        return player && player->balance() > 0;
    }));
}

void PokerTableModel::addSeat(Ref<Seat> seat)
{
    const int32_t number = seat->seatNumber;
    if (number >= 1 && number <= MAX_SEATS)
        _seats[number] = std::move(seat);
    else
        _console->logError("[POKER] There is no seat " + std::to_string(number));
}

void PokerTableModel::removeSeat(int32_t seatNumber)
{
    if (_seats.erase(seatNumber))
        _console->logDebug("Removed seat " + std::to_string(seatNumber));
}

PokerTableModel::Seat* PokerTableModel::getSeatForPlayerId(std::string_view playerId) const
{
    const auto found = std::ranges::find_if(_seats, [&](const auto& each) { return each.second->playerId == playerId; });
    return found == _seats.end() ? nullptr : found->second.get();
}

void PokerTableModel::addPlayer(Ref<Player> player)
{
    _players.push_back(std::move(player));
    onNumPlayersChanged.dispatch();
}

void PokerTableModel::removePlayer(const Player& player)
{
    const auto found = std::ranges::find_if(_players, [&](const auto& each) { return each->userId == player.userId; });
    if (found != _players.end())
        _players.erase(found);
    onNumPlayersChanged.dispatch();
}

PokerTableModel::Player* PokerTableModel::getPlayerAtSeat(int32_t seatNumber) const
{
    const auto found = std::ranges::find_if(_players, [&](const auto& each) { return each->seatNumber == seatNumber; });
    return found == _players.end() ? nullptr : found->get();
}

PokerTableModel::Player* PokerTableModel::getPlayer(std::string_view playerId) const
{
    const auto found = std::ranges::find_if(_players, [&](const auto& each) { return each->userId == playerId; });
    return found == _players.end() ? nullptr : found->get();
}

PokerTableModel::Company PokerTableModel::company() const
{
    Company seated;
    for (int seat = 1; seat <= MAX_SEATS; ++seat) {
        if (const Player* player = getPlayerAtSeat(seat))
            seated.emplace_back(player);
    }
    return seated;
}

void PokerTableModel::updatePlayerIdleValue(const Player& player)
{
    for (const auto& each : _players) {
        if (each->userId != player.userId || std::exchange(each->idleCount, player.idleCount) == player.idleCount)
            continue;
        if (each->userId == _player->playerId)
            localPlayerIdleUpdateSignal.dispatch(player.idleCount);
        idleUpdateSignal.dispatch(*each);
    }
}

void PokerTableModel::setChips(int32_t seatNumber, double chips)
{
    _console->logDebug("SeatNumber " + std::to_string(seatNumber) + " $" + numberText(chips));
    if (enableSignals)
        onChipsChange.dispatch(seatNumber, chips);
}

void PokerTableModel::setXp(int32_t seatNumber, uint32_t xp)
{
    if (enableSignals)
        onXpChange.dispatch(seatNumber, xp);
}

void PokerTableModel::setPotValue(int32_t pot, double total)
{
    if (pot < 0 || pot >= MAX_SEATS) // there is a side pot for each player who is all in, so there are fewer pots than seats
        return _console->logError("[POKER] There is no pot " + std::to_string(pot));
    if (size_t(pot) >= pots.size())
        pots.resize(size_t(pot) + 1);
    pots[size_t(pot)] = total;
}

void PokerTableModel::clearPots()
{
    std::ranges::fill(pots, 0);
}

double PokerTableModel::getTotalPot() const
{
    return std::accumulate(pots.begin(), pots.end(), 0.0);
}

double PokerTableModel::getActivePot(bool includingBets) const
{
    const auto newest = std::find_if(pots.rbegin(), pots.rend(), [](double pot) { return pot != 0; });
    double value = newest == pots.rend() ? 0 : *newest;
    if (value == 0 || includingBets) {
        for (const auto& [number, seat] : _seats)
            value += seat->bet;
    }
    return value;
}

void PokerTableModel::resetGame()
{
    BaseGameModel::resetGame();
    _console->logDebug("Reset table.");
    _actionModel->clearActionQueue();
    currentBet = currentMinRaise = smallBlind = bigBlind = lastBet = bet = 0;
    raiseAllowed = newTable = true;
    round = -1;
    dealerButton = 0;
    clearGameLog();
    _seats.clear();
    _players.clear();
    pots.clear();
}

}
