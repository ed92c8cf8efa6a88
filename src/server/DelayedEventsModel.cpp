#include "server/DelayedEventsModel.h"
#include "base/Log.h"
#include "server/LoginModel.h"
#include "wiring/Injector.h"

namespace model {

namespace {

const dataModel::event::IDelayedEvent& delayed(const dataModel::event::playerEvents::PlayerEvent& event)
{
    return dynamic_cast<const dataModel::event::IDelayedEvent&>(event);
}

}

void DelayedEventsModel::postConstruct()
{
    listen(_login->onPlayerReplaced, [this] { _events.clear(); });
}

void DelayedEventsModel::addDelayedEvent(Ref<const PlayerEvent> event)
{
    if (dynamic_cast<const dataModel::event::IDelayedEvent*>(event.get()))
        _events.push_back(std::move(event));
}

void DelayedEventsModel::processDelayedEvents(uint32_t typeFlag)
{
    log(Level::DEBUG, "Processing delayed event: " + std::to_string(typeFlag));
    if (!_events.empty())
        _process->dispatch(typeFlag);
}

Ref<const DelayedEventsModel::PlayerEvent> DelayedEventsModel::getNextDelayedEvent(uint32_t typeFlag)
{
    auto found = std::ranges::find_if(
        _events, [=](const auto& event) { return (delayed(*event).delayedEventTypeFlag() & typeFlag) != 0; });
    if (found == _events.end())
        return nullptr;
    Ref<const PlayerEvent> event = std::move(*found);
    _events.erase(found);
    return event;
}

void DelayedEventsModel::release(const PlayerEvent& event) const
{
    if (auto* signal = _injector->find<signals::DelayedEventCommandSignal>(delayed(event).delayedEventName()))
        signal->dispatch(event);
}

}
