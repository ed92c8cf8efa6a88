#include "games/Travel.h"
#include "core/ProgressTrackerModel.h"
#include "games/LeaveQuestion.h"
#include "games/MasterControlProgram.h"
#include "server/LoginModel.h"

namespace games {

using model::ProgressTrackerData;

void Travel::postConstruct()
{
    listen(_login->onLogout, &Travel::forget);
}

void Travel::forget()
{
    _next = {};
    _journey.cancel();
}

void Travel::go(const std::string& state, Callback<> open, Way way, Callback<> stays)
{
    const auto arrive = [this, state, open = std::move(open)] {
        if (!open) // the dialog from which the player started is closed
            _displayLobby->dispatch();
        else if (_mcp->travelTo(state))
            open();
    };
    const auto set = [this, arrive] {
        constexpr double untilSeat = 5; // seconds behind the loading view
        _progress->resetProgress(ProgressTrackerData::TOTAL_PROGRESS_SLOTS, ProgressTrackerData::TOTAL_LOAD_PROGRESS_SLOTS);
        _next = bind([this, arrive] { _journey = later(untilSeat, arrive); });
    };
    const bool isBetweenGames = _journey.isPending();
    forget();
    if (isBetweenGames) { // only the way on changes
        set();
        goOn();
        return;
    }
    if (!_mcp->isCurrentStateLobby())
        return leave(bind(set), std::move(stays));
    if (way == Direct)
        return arrive();
    set();
    listenOnce(*_loadingShown, [this] { goOn(); });
    _showLoading->dispatch();
}

void Travel::leave(Callback<> agreed, Callback<> stays)
{
    if (_mcp->isCurrentStateLobby())
        return agreed();
    if (_journey.isPending()) { // between two games
        forget();
        agreed();
        _displayLobby->dispatch();
        return;
    }
    _question->ask(bind([this, agreed = std::move(agreed)] {
        forget(); // where the player wanted to go before
        agreed();
        if (_mcp->isCurrentStatePoker()) // a seated player has to stand up first
            _mcp->executeAction(model::MasterControlProgram::ACTION_BACK);
        else
            _leaveTable->dispatch();
    }),
        std::move(stays));
}

bool Travel::goOn()
{
    const Callback<> next = std::exchange(_next, {});
    if (!next)
        return false;
    next();
    return true;
}

}
