#include "model/PlayerEventModel.h"

namespace model {

void PlayerEventModel::processPlayerEvents(const std::vector<Ref<const PlayerEvent>>& events)
{
    std::ranges::copy_if(events, std::back_inserter(_events), [](const auto& event) { return bool(event); });
    if (_isReady && hasNextPlayerEvent())
        _process->dispatchAsync();
}

void PlayerEventModel::startProcessingEvents()
{
    _isReady = true;
    processPlayerEvents();
}

Ref<const PlayerEventModel::PlayerEvent> PlayerEventModel::getNextPlayerEvent()
{
    if (_events.empty())
        return nullptr;
    auto next = std::move(_events.front());
    _events.pop_front();
    return next;
}

}
