#include "events/EventCommands.h"
#include "base/Error.h"
#include "base/Log.h"
#include "records/PlayerEvents.h"
#include "server/LoginModel.h"
#include "wiring/Injector.h"

namespace command::event {

namespace {

template <class F> void guarded(std::string_view name, F show)
{
    try {
        show();
    } catch (...) {
        report(std::current_exception(), "the event " + std::string(name));
    }
}

template <class S, class E> void show(Injector& injector, const E& event)
{
    if (S* signal = injector.find<S>(event.eventType()))
        guarded(event.eventType(), [&] { signal->dispatch(event); });
}

}

void showSocialEvent(Injector& injector, const dataModel::event::socialEvents::SocialEvent& event)
{
    show<signals::SocialEventCommandSignal>(injector, event);
}

void ProcessPlayerEventsCommand::execute()
{
    if (_login->userId.empty()) // the player has just logged out; the next lobby shows them what is new
        return;
    while (const auto event = _events->getNextPlayerEvent()) {
        if (dynamic_cast<const dataModel::event::playerEvents::PendingRewardNotification*>(event.get()))
            log(Level::DEBUG, "pending reward notif event received");
        _delayedEvents->addDelayedEvent(event);
        show<signals::PlayerEventCommandSignal>(*_injector, *event);
    }
}

void ProcessDelayedEventsCommand::execute(uint32_t typeFlag)
{
    while (const auto event = _events->getNextDelayedEvent(typeFlag))
        guarded(event->eventType(), [&] { _events->release(*event); });
}

void ProcessSocialEventsCommand::execute()
{
    while (const auto event = _events->getNextSocialEvent()) {
        if (event->time.milliseconds <= _events->lastSocialEventTime().milliseconds)
            continue;
        showSocialEvent(*_injector, *event);
        _events->setLastSocialEventTime(event->time);
    }
}

}
