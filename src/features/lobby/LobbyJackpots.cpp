#include "lobby/LobbyJackpots.h"
#include "core/ProcessManager.h"
#include "games/Jackpots.h"
#include "lobby/ThemeService.h"

namespace mediator {

void LobbyJackpots::follow(Tiles tiles, Machines machines)
{
    constexpr double period = 120; // seconds
    _tiles = std::move(tiles);
    _machines = machines;
    _themes->clearStates();
    for (const auto& tile : _tiles)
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
    constexpr double oldAfter = 120000; // milliseconds
    const double now = _time->serverNow().milliseconds;
    for (const auto& [id, state] : *states)
        _jackpots->hear(*state, now - state->lastUpdate.milliseconds > oldAfter);
    for (const auto& tile : _tiles)
        tile->hasServerJackpot = true;
    _jackpotsArrived->dispatch();
}

}
