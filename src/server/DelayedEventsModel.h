#pragma once
#include "doors/Events.h"
#include "records/IDelayedEvent.h"
#include "records/PlayerEvent.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include <vector>

class Injector;

namespace model {

class LoginModel;

// Player events that wait for a suitable moment, such as the stop of the reels. Features announce the moment:
//     delayedEvents->processDelayedEvents(dataModel::event::FLAG_ONREELSSTOP);
class DelayedEventsModel : public Scoped {
public:
    using PlayerEvent = dataModel::event::playerEvents::PlayerEvent;

    void addDelayedEvent(Ref<const PlayerEvent>); // ignores events that aren't IDelayedEvents
    void processDelayedEvents(uint32_t typeFlag); // shows all events for this moment before it returns
    Ref<const PlayerEvent> getNextDelayedEvent(uint32_t typeFlag); // removes it from the queue

    // For features that show events of one class themselves. Null if none is waiting.
    template <class T> Ref<const T> getDelayedEvent() const
    {
        auto found = find<T>();
        return found == _events.end() ? nullptr : static_cast<const T*>(found->get());
    }
    template <class T> Ref<const T> getDelayedEventAndProcess() // also removes it and runs its command
    {
        auto found = find<T>();
        if (found == _events.end())
            return nullptr;
        Ref<const T> event = static_cast<const T*>(found->get());
        _events.erase(found);
        release(*event);
        return event;
    }
    void release(const PlayerEvent&) const;

protected:
    void postConstruct() override;

private:
    template <class T> auto find() const
    {
        return std::ranges::find_if(_events, [](const auto& event) { return dynamic_cast<const T*>(event.get()); });
    }

    Inject<Injector> _injector;
    Inject<LoginModel> _login;
    Inject<signals::ProcessDelayedEventsCommandSignal> _process;
    std::vector<Ref<const PlayerEvent>> _events;
};

}
