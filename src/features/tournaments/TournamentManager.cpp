#include "tournaments/TournamentManager.h"
#include "core/ProcessManager.h"
#include "doors/Blackjack.h"
#include "doors/Tournaments.h"
#include "games/IMasterControlProgram.h"
#include "games/Travel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/SlotsBankModel.h"
#include "view/PopupManager.h"

namespace model {

namespace {

constexpr double aSecondMore = 1000, over = 999; // milliseconds
constexpr const char* entryDialog = "TournamentBuyInDialogView";

}

double TournamentManager::millisecondsUntil(Date time) const
{
    return std::max(0., _time->serverToClientTime(time.milliseconds) - epochNow()); // an unset time counts as past
}

// Starting and ending

void TournamentManager::startTournamentStartingTimer(Date start)
{
    _start = start;
    _lastStartSecond = 0;
    _starting = every(1, &TournamentManager::tickStart);
}

double TournamentManager::millisecondsToStart() const
{
    return std::max(0., _time->serverToClientTime(_start.milliseconds) + aSecondMore - epochNow());
}

void TournamentManager::tickStart()
{
    const double left = millisecondsToStart();
    if (left <= over || !_mcp->isCurrentStateTournament()) {
        _starting.cancel();
        return _countdown->dispatch(0.);
    }
    if (const int second = int(left / 1000); std::exchange(_lastStartSecond, second) != second)
        _countdown->dispatch(left);
}

void TournamentManager::startSlotsTournamentEndingTimer(Date end)
{
    _end = end;
    _lastEndSecond = 999'999;
    _ending = every(1, &TournamentManager::tickEnd);
}

void TournamentManager::tickEnd()
{
    const double left = std::max(0., _time->serverToClientTime(_end.milliseconds) + aSecondMore - epochNow());
    if (left <= over) {
        _ending.cancel();
        return _timeRemaining->dispatch(0.);
    }
    if (const int second = int(left / 1000); std::exchange(_lastEndSecond, second) != second)
        _timeRemaining->dispatch(left);
}

// Announcing the next tournament

void TournamentManager::startTournamentToasterTimer()
{
    _announcing = every(TOASTER_VISIBLE_INTERVAL, &TournamentManager::announce);
}

void TournamentManager::announce()
{
    constexpr int32_t leastLevel = 5;
    const bool isInTournament = (_table && _table->isInTournament()) || _bank->isInTournament();
    if (_player->level() >= leastLevel && !isInTournament && !_mcp->isCurrentStatePoker() && !_popups->isOpen(entryDialog))
        _showToaster->dispatch();
}

void TournamentManager::offerBuyIn(const std::string& game)
{
    _travel->leave(bind([this, game] {
        constexpr double untilDialog = 1; // seconds
        later(untilDialog, [this, game] { // the loading view must not close the dialog
            _popups->open<view::MakeTournamentBuyInView>(entryDialog, {.persist = true}, game);
        });
    }));
}

}
