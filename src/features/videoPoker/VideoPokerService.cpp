#include "videoPoker/VideoPokerService.h"

namespace service {

void VideoPokerService::deal(int32_t specId, int32_t lineBet, int32_t lines)
{
    post("videopoker/deal", {{"specId", specId}, {"betPerLine", lineBet}, {"linesPlayed", lines}}, &VideoPokerService::dealt);
    _playerModel->tableChips().spend(double(lineBet) * lines);
}

void VideoPokerService::draw(int32_t specId, const std::vector<int32_t>& discard, bool anticipation)
{
    std::string places;
    for (const int32_t place : discard)
        places += (places.empty() ? "" : ",") + std::to_string(place);
    post("videopoker/draw", {{"specId", specId}, {"discard", places}, {"anticipation", anticipation}}, &VideoPokerService::drawn);
}

void VideoPokerService::dealt(const dataModel::DealResponse& answer)
{
    if (isSet(answer.balance))
        _playerModel->tableChips().set(answer.balance, 0);
    tell(*_dealt, answer);
}

// Whoever shows the hand holds back what it has brought. What drinks have paid is in the balance.
void VideoPokerService::drawn(const dataModel::DrawResponse& answer)
{
    const double won = answer.prizeAmount + answer.progressiveJackpotAmount + dataModel::chipsFrom(answer.drinkData);
    if (isSet(answer.newBalance))
        _playerModel->tableChips().set(answer.newBalance, _drawn->hasListeners() ? won : 0);
    tell(*_drawn, answer);
}

// The next frame has the news, when the request is done with.
template <class S, class R> void VideoPokerService::tell(S& signal, const R& answer)
{
    if (answer.status == dataModel::Response::FAIL_STATUS)
        _players->forceUpdatePlayerData(); // the bet was not taken
    later(0, [this, &signal, answer = Ref<const R>(&answer)] {
        if (answer->status == dataModel::Response::FAIL_STATUS)
            _failed->dispatch(answer->message);
        else
            signal.dispatch(*answer);
    });
}

}
