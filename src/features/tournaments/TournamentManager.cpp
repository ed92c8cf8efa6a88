#include "tournaments/TournamentManager.h"
#include "core/ProcessManager.h"
#include "doors/Blackjack.h"
#include "doors/Tournaments.h"
#include "games/IMasterControlProgram.h"
#include "games/Travel.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "slots/SlotsBankModel.h"
#include "tournaments/FriendsTournament.h"
#include "view/PopupManager.h"
#include <cmath>

namespace model {

namespace {

constexpr double aSecondMore = 1000, over = 999; // milliseconds
constexpr const char* entryDialog = "TournamentBuyInDialogView";

// Seconds until the whole seconds change. Steps of one second could skip one of them if a frame is late.
double untilNextSecond(double left)
{
    return std::fmod(left, 1000) / 1000;
}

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
    _starting = later(1, &TournamentManager::tickStart);
}

double TournamentManager::millisecondsToStart() const
{
    return std::max(0., _time->serverToClientTime(_start.milliseconds) + aSecondMore - epochNow());
}

void TournamentManager::tickStart()
{
    const double left = millisecondsToStart();
    if (left <= over || !_mcp->isCurrentStateTournament())
        return _countdown->dispatch(0.);
    _starting = later(untilNextSecond(left), &TournamentManager::tickStart);
    if (const int second = int(left / 1000); std::exchange(_lastStartSecond, second) != second)
        _countdown->dispatch(left);
}

void TournamentManager::startSlotsTournamentEndingTimer(Date end)
{
    _end = end;
    _lastEndSecond = 999'999;
    _ending = later(1, &TournamentManager::tickEnd);
}

void TournamentManager::tickEnd()
{
    const double left = std::max(0., _time->serverToClientTime(_end.milliseconds) + aSecondMore - epochNow());
    if (left <= over)
        return _timeRemaining->dispatch(0.);
    _ending = later(untilNextSecond(left), &TournamentManager::tickEnd);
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
    leaveFor(bind([this, game] { _popups->open<view::MakeTournamentBuyInView>(entryDialog, {.persist = true}, game); }));
}

void TournamentManager::offerBuyIn(Ref<const dataModel::FriendsTournament> tournament)
{
    leaveFor(bind(
        [this, tournament] { _popups->open<view::MakeFriendsTournamentView>(entryDialog, {.persist = true}, *tournament); }));
}

void TournamentManager::leaveFor(Callback<> dialog)
{
    _travel->leave(bind([this, dialog] {
        constexpr double untilDialog = 1; // seconds
        later(untilDialog, [dialog] { dialog(); }); // the loading view must not close the dialog
    }));
}

}
