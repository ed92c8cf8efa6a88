#include "lobby/LobbyJackpots.h"
#include "lobby/ThemeService.h"

namespace mediator {

double LobbyJackpots::rate(double a, double b)
{
    constexpr double minute = 60;
    const double difference = std::abs(a - b);
    return isSet(difference) ? difference / minute : 0;
}

double LobbyJackpots::growth(const model::JackpotThemeStateModel& state, double shown)
{
    return shown > state.pjCachedOneMinute ? 0 : rate(state.pjCachedOneMinute, shown);
}

void LobbyJackpots::follow(Tiles tiles, Machines machines)
{
    constexpr double period = 120; // seconds
    _tiles = std::move(tiles);
    _machines = machines;
    _hasBegun = false;
    _lastWins.clear();
    _themes->clearStates();
    for (const Ref<Tile>& tile : _tiles)
        tile->hasServerJackpot = false;
    listen(_themes->slotThemeStatesUpdatedSignal, &LobbyJackpots::slotsArrived);
    listen(_themes->videoPokerThemeStatesUpdatedSignal, &LobbyJackpots::videoPokerArrived);
    if (!_isAsking || !_themes->isProcessing()) // otherwise the pending answer is used for these tiles, too
        ask();
    _asking = every(period, &LobbyJackpots::ask);
}

void LobbyJackpots::ask()
{
    _isAsking = true;
    _machines == Slots ? _themes->getAllSlotThemeStates() : _themes->getAllVideoPokerThemeStates();
}

void LobbyJackpots::slotsArrived()
{
    if (_machines == Slots)
        arrived(_themes->slotThemeStateModels());
}

void LobbyJackpots::videoPokerArrived()
{
    if (_machines == VideoPoker)
        arrived(_themes->videoPokerThemeStateModels());
}

template <class States> void LobbyJackpots::arrived(const States* states)
{
    _isAsking = false;
    if (!states || states->empty())
        return;
    bool isAny = false;
    const bool isFirst = !std::exchange(_hasBegun, true);
    for (const Ref<Tile>& tile : _tiles) {
        const auto state = states->find(tile->specId());
        if (state != states->end()) {
            isFirst ? begin(*tile, *state->second) : goOn(*tile, *state->second);
            isAny = true;
        }
        if (isFirst)
            tile->hasServerJackpot = true;
    }
    if (isAny)
        _jackpotsArrived->dispatch();
}

void LobbyJackpots::begin(Tile& tile, const model::JackpotThemeStateModel& state)
{
    constexpr double stale = 2 * 60'000; // milliseconds
    tile.jackpotAmount = state.pjCachedTwoMinute;
    const double age = epochNow() - _processes->serverToClientTime(state.lastUpdate.milliseconds);
    tile.incrementAmount = age > stale ? 0 : rate(state.pjCachedOneMinute, state.pjCachedTwoMinute);
    if (_machines == VideoPoker)
        _lastWins[&tile] = state.lastWinnerWinTime;
}

void LobbyJackpots::goOn(Tile& tile, const model::JackpotThemeStateModel& state)
{
    if (!state.lastWinnerWinTime.isSet() || state.lastWinnerWinTime == _lastWins[&tile]) {
        tile.incrementAmount = growth(state, tile.jackpotAmount);
        return;
    }
    _lastWins[&tile] = state.lastWinnerWinTime;
    tile.jackpotAmount = state.pjCachedTwoMinute;
    tile.incrementAmount = 0;
}

}
