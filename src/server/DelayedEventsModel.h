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

// Player events that wait for a fitting moment. Features name the moment:
//     delayedEvents->processDelayedEvents(dataModel::event::FLAG_ONREELSSTOP);
class DelayedEventsModel : public Scoped {
public:
    using PlayerEvent = dataModel::event::playerEvents::PlayerEvent;

    void addDelayedEvent(Ref<const PlayerEvent>); // others than IDelayedEvents are not kept
    void processDelayedEvents(uint32_t typeFlag); // all that wait for this moment are shown before it returns
    Ref<const PlayerEvent> getNextDelayedEvent(uint32_t typeFlag); // takes it out

    // For who shows the events of one class himself. None when there is none.
    template <class T> Ref<const T> getDelayedEvent() const
    {
        auto found = find<T>();
        return found == _events.end() ? nullptr : static_cast<const T*>(found->get());
    }
    template <class T> Ref<const T> getDelayedEventAndProcess() // takes it out and runs its command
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
