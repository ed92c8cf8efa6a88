#include "games/LeaveQuestion.h"
#include "base/Log.h"
#include "games/ILeavableGame.h"
#include "games/IMasterControlProgram.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "texts/Translation.h"
#include "wiring/Injector.h"

namespace games {

using util::i18n::Translation;

void LeaveQuestion::postConstruct()
{
    listen(_mcp->onChangeStateSignal, [this] {
        if (!_mcp->currentState().ends_with("_player_leave"))
            close(); // the player is leaving already, or stays
    });
    listen(*_tournamentEnded, [this] { // the tournament's results have their own way out
        if (_question)
            stay();
    });
}

void LeaveQuestion::ask()
{
    ask(bind([this] { _leaveTable->dispatch(); }), bind([this] { _mcp->setState(_mcp->previousState()); }));
}

void LeaveQuestion::ask(Callback<> leave, Callback<> stay)
{
    if (_isLeaving) // `leave` has led here
        return leave();
    log(Level::INFO, "[Click] Leave");
    leave = bind([this, leave = std::move(leave)] {
        _isLeaving = true;
        leave();
        _isLeaving = false;
    });
    const bool mustGo = std::exchange(_player->forceLeaveTable, false);
    const auto* game = _injector->find<service::ILeavableGame>(_mcp->getCurrentGameType());
    const char* message = game && !mustGo ? game->questionBeforeLeaving() : nullptr;
    if (!message)
        return leave();

    if (_question)
        this->stay(); // this question replaces it
    _stay = std::move(stay);
    _question = _showPopup->ask({.title = Translation::get("UI", "leave_table_confirm_title"),
        .message = Translation::get("UI", message),
        .yes = "{UI.leave_table_confirm_yes}",
        .no = "{UI.leave_table_confirm_no}",
        .whenYes = bind([this, leave] {
            _watch.cancel();
            _stay = {};
            _question = nullptr;
            leave();
        }),
        .whenNo = bind(&LeaveQuestion::stay),
        .closeButton = true});
    _watch = every(0.5, [this, game] {
        if (_question && !game->questionBeforeLeaving())
            this->stay(); // nothing can be lost any more: let the player see the result
    });
}

void LeaveQuestion::close()
{
    _watch.cancel();
    if (_question)
        std::exchange(_question, nullptr)->withdrawn.dispatch();
}

void LeaveQuestion::stay()
{
    if (const Callback<> stay = std::exchange(_stay, {}))
        stay();
    close();
}

}
