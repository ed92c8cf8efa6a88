#include "lobby/LobbyJackpots.h"
#include "lobby/ThemeService.h"

namespace mediator {

double LobbyJackpots::rate(double a, double b)
{
    constexpr double minute = 60;
    const double difference = std::abs(a - b);
    return isSet(difference) ? difference / minute : 0;
}

void LobbyJackpots::follow(Tiles tiles)
{
    constexpr double period = 120; // seconds
    _tiles = std::move(tiles);
    _hasBegun = false;
    _lastWins.clear();
    _themes->clearStates();
    for (const Ref<Tile>& tile : _tiles)
        tile->hasServerJackpot = false;
    listen(_themes->slotThemeStatesUpdatedSignal, &LobbyJackpots::arrived);
    if (!_isAsking) // else the answer on its way is for these
        ask();
    _asking.cancel();
    _asking = every(period, &LobbyJackpots::ask);
}

void LobbyJackpots::ask()
{
    _isAsking = true;
    _themes->getAllSlotThemeStates();
}

void LobbyJackpots::arrived()
{
    _isAsking = false;
    const auto* states = _themes->slotThemeStateModels();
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

void LobbyJackpots::begin(Tile& tile, const model::SlotThemeStateModel& state) const
{
    constexpr double stale = 2 * 60'000; // milliseconds
    tile.jackpotAmount = state.pjCachedTwoMinute;
    const double age = epochNow() - _processes->serverToClientTime(state.lastUpdate.milliseconds);
    tile.incrementAmount = age > stale ? 0 : rate(state.pjCachedOneMinute, state.pjCachedTwoMinute);
}

void LobbyJackpots::goOn(Tile& tile, const model::SlotThemeStateModel& state)
{
    if (!state.lastWinnerWinTime.isSet() || state.lastWinnerWinTime == _lastWins[&tile]) {
        const bool isAhead = tile.jackpotAmount > state.pjCachedOneMinute;
        tile.incrementAmount = isAhead ? 0 : rate(state.pjCachedOneMinute, tile.jackpotAmount);
        return;
    }
    _lastWins[&tile] = state.lastWinnerWinTime;
    tile.jackpotAmount = state.pjCachedTwoMinute;
    tile.incrementAmount = 0;
}

}
