#include "server/SocialEventModel.h"

namespace model {

SocialEventModel::SocialEventModel()
    : lastSocialEventTime{epochNow()}
{
}

void SocialEventModel::processSocialEvents(const std::vector<Ref<const SocialEvent>>& events)
{
    for (const auto& event : events) {
        if (event && event->time.milliseconds > lastSocialEventTime.milliseconds)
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
