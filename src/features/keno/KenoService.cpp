#include "keno/KenoService.h"

namespace service {

void KenoService::draw(int32_t specId, int32_t wager, const std::vector<int32_t>& picks)
{
    std::string numbers;
    for (const int32_t pick : picks)
        numbers += (numbers.empty() ? "" : ",") + std::to_string(pick);
    post("keno/draw", {{"specId", specId}, {"picks", numbers}, {"wager", wager}}, &KenoService::drawn);
}

// The next frame has the news, when the request is done with.
void KenoService::drawn(const dataModel::KenoDrawResponse& answer)
{
    later(0, [this, answer = Ref<const dataModel::KenoDrawResponse>(&answer)] {
        if (answer->status == dataModel::Response::FAIL_STATUS)
            _failed->dispatch(answer->message);
        else
            _drawn->dispatch(*answer);
    });
}

}
