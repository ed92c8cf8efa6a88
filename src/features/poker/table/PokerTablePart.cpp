#include "poker/table/PokerTablePart.h"
#include "poker/table/PokerPlayback.h"
#include "poker/table/PokerTableMediator.h"

namespace mediator {

view::PokerTableView& PokerTablePart::view() const
{
    return _table.view();
}

FrameClock& PokerTablePart::clock()
{
    return _table.view().clock();
}

PokerTablePart::Player* PokerTablePart::playerAt(int32_t seat, const Action& action) const
{
    Player* player = _model->getPlayerAtSeat(seat);
    if (!player)
        _console->logError("[POKER] no player at seat to process action: " + action.text());
    return player;
}

void PokerTablePart::showBalance(const Player& player) const
{
    if (player.userId == _player->playerId)
        _player->chipStack.set(player.balance());
    view().setSeatBalance(player.seatNumber, player.balance(), player.seatNumber == _player->seatNumber());
}

void PokerTablePart::add(const Class& kind, Playing lasts, int status, std::function<void(const Action&)> play)
{
    _table.playback().add(kind, {std::move(play), lasts, status});
}

}
