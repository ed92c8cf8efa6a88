#include "server/PlayerEventModel.h"
#include "server/LoginModel.h"

namespace model {

void PlayerEventModel::postConstruct()
{
    listen(
        _login->onPlayerReplaced, [this] { std::erase_if(_events, [](const Waiting& each) { return !each.userId.empty(); }); });
}

void PlayerEventModel::processPlayerEvents(const std::vector<Ref<const PlayerEvent>>& events)
{
    for (const auto& event : events) {
        if (event)
            _events.push_back({event, _login->userId});
    }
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
    auto next = std::move(_events.front().event);
    _events.pop_front();
    return next;
}

}
