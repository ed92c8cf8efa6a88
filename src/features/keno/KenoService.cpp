#include "keno/KenoService.h"

namespace service {

void KenoService::draw(int32_t specId, int32_t wager, const std::vector<int32_t>& picks)
{
    std::string numbers;
    for (const int32_t pick : picks)
        numbers += (numbers.empty() ? "" : ",") + std::to_string(pick);
    post(path(), {{"specId", specId}, {"picks", numbers}, {"wager", wager}}, &KenoService::drawn);
    _playerModel->tableChips().spend(wager);
}

// The signals are dispatched in the next frame, when this request is finished. While the draw is shown, its win is held back from
// the balance. newBalance doesn't contain the chips from drinks, so they are added here.
void KenoService::drawn(const dataModel::KenoDrawResponse& answer)
{
    if (answer.status == dataModel::Response::FAIL_STATUS)
        _players->forceUpdatePlayerData(); // the bet was not taken
    else if (isSet(answer.newBalance)) {
        const double drinks = dataModel::chipsFrom(answer.drinkData);
        _playerModel->tableChips().set(answer.newBalance + drinks, _drawn->hasListeners() ? answer.prizeAmount + drinks : 0);
    }
    later(0, [this, answer = Ref<const dataModel::KenoDrawResponse>(&answer)] {
        if (answer->status == dataModel::Response::FAIL_STATUS)
            _failed->dispatch(answer->message);
        else
            _drawn->dispatch(*answer);
    });
}

}
