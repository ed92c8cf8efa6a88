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
        if (_mcp->currentState().ends_with("_player_leave"))
            return;
        _watch.cancel();
        if (_question)
            std::exchange(_question, nullptr)->withdrawn.dispatch(); // the player is leaving already, or stays
    });
    listen(*_tournamentEnded, [this] { // the tournament's results have their own way out
        if (_question)
            stay();
    });
}

void LeaveQuestion::ask()
{
    log(Level::INFO, "[Click] Leave");
    const bool mustGo = std::exchange(_player->forceLeaveTable, false);
    const auto* game = _injector->find<service::ILeavableGame>(_mcp->getCurrentGameType());
    const char* message = game && !mustGo ? game->questionBeforeLeaving() : nullptr;
    if (!message)
        return _leaveTable->dispatch();

    _question = _showPopup->ask({.title = Translation::get("UI", "leave_table_confirm_title"),
        .message = Translation::get("UI", message),
        .yes = "{UI.leave_table_confirm_yes}",
        .no = "{UI.leave_table_confirm_no}",
        .whenYes = bind([this] { _leaveTable->dispatch(); }),
        .whenNo = bind(&LeaveQuestion::stay),
        .closeButton = true});
    _watch = every(0.5, [this, game] {
        if (_question && !game->questionBeforeLeaving())
            stay(); // nothing can be lost any more: let the player see the result
    });
}

void LeaveQuestion::stay()
{
    _mcp->setState(_mcp->previousState());
}

}
