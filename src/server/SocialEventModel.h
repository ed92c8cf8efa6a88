#pragma once
#include "records/SocialEvent.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>
#include <vector>

namespace processes {
class ProcessManager;
}

namespace model {

// Actions of other players, from the answers of slot machines, blackjack tables and the chat. Events that aren't newer than
// lastSocialEventTime() are ignored.
class SocialEventModel : public Scoped {
public:
    using SocialEvent = dataModel::event::socialEvents::SocialEvent;

    Date lastSocialEventTime() const; // server time, sent with requests; the start of the game until there was an event
    void setLastSocialEventTime(Date time) { _lastTime = time; }
    void processSocialEvents(const std::vector<Ref<const SocialEvent>>&); // shows them before it returns
    bool hasNextSocialEvent() const { return !_events.empty(); }
    Ref<const SocialEvent> getNextSocialEvent();

private:
    Inject<processes::ProcessManager> _time;
    Inject<BaseSignal> _process{"ProcessSocialEventsSignal"};
    std::deque<Ref<const SocialEvent>> _events;
    const Date _createdAt{epochNow()}; // by the clock of the device, because that of the server isn't known yet
    Date _lastTime;
};

}
