#pragma once
#include "records/SocialEvent.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>
#include <vector>

namespace model {

// What other players did, as any answer may tell it. Each event is shown once, and none that is older than another shown before.
class SocialEventModel : public Scoped {
public:
    using SocialEvent = dataModel::event::socialEvents::SocialEvent;
    SocialEventModel();

    Date lastSocialEventTime; // goes out with requests
    void processSocialEvents(const std::vector<Ref<const SocialEvent>>&); // shows them before it returns
    bool hasNextSocialEvent() const { return !_events.empty(); }
    Ref<const SocialEvent> getNextSocialEvent();

private:
    Inject<BaseSignal> _process{"ProcessSocialEventsSignal"};
    std::deque<Ref<const SocialEvent>> _events;
};

}
