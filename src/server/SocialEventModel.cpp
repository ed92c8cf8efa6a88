#include "server/SocialEventModel.h"
#include "core/ProcessManager.h"

namespace model {

Date SocialEventModel::lastSocialEventTime() const
{
    return _lastTime.isSet() ? _lastTime : Date{_time->clientToServerTime(_createdAt.milliseconds)};
}

void SocialEventModel::processSocialEvents(const std::vector<Ref<const SocialEvent>>& events)
{
    for (const auto& event : events) {
        if (event && event->time.milliseconds > lastSocialEventTime().milliseconds)
            _events.push_back(event);
    }
    if (hasNextSocialEvent())
        _process->dispatch();
}

Ref<const SocialEventModel::SocialEvent> SocialEventModel::getNextSocialEvent()
{
    if (_events.empty())
        return nullptr;
    auto next = std::move(_events.front());
    _events.pop_front();
    return next;
}

}
