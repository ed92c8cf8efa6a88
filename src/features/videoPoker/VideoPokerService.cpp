#include "videoPoker/VideoPokerService.h"

namespace service {

void VideoPokerService::deal(int32_t specId, int32_t lineBet, int32_t lines)
{
    post(dealPath(), {{"specId", specId}, {"betPerLine", lineBet}, {"linesPlayed", lines}}, &VideoPokerService::dealt);
    _playerModel->tableChips().spend(double(lineBet) * lines);
}

void VideoPokerService::draw(int32_t specId, const std::vector<int32_t>& discard, bool anticipation)
{
    std::string places;
    for (const int32_t place : discard)
        places += (places.empty() ? "" : ",") + std::to_string(place);
    post(drawPath(), {{"specId", specId}, {"discard", places}, {"anticipation", anticipation}}, &VideoPokerService::drawn);
}

void VideoPokerService::dealt(const dataModel::DealResponse& answer)
{
    if (isSet(answer.balance))
        _playerModel->tableChips().set(answer.balance, 0);
    tell(*_dealt, answer);
}

// The new balance includes the win and what drinks have paid. Both are held back until the hand has been shown.
void VideoPokerService::drawn(const dataModel::DrawResponse& answer)
{
    const double won = answer.prizeAmount + answer.progressiveJackpotAmount + dataModel::chipsFrom(answer.drinkData);
    if (isSet(answer.newBalance))
        _playerModel->tableChips().set(answer.newBalance, _drawn->hasListeners() ? won : 0);
    tell(*_drawn, answer);
}

// Waits for the next frame, because the request isn't finished yet.
template <class S, class R> void VideoPokerService::tell(S& signal, const R& answer)
{
    if (answer.status == dataModel::Response::FAIL_STATUS)
        _players->forceUpdatePlayerData(); // the bet wasn't taken, so get the real balance
    later(0, [this, &signal, answer = Ref<const R>(&answer)] {
        if (answer->status == dataModel::Response::FAIL_STATUS)
            _failed->dispatch(answer->message);
        else
            signal.dispatch(*answer);
    });
}

}
