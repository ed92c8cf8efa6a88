#pragma once
#include "dataModel/event/playerEvents/PlayerEvent.h"
#include "wiring/Inject.h"
#include "wiring/Signal.h"
#include <deque>
#include <vector>

namespace model {

// Player events wait here, in the order in which they came, until the lobby is there to show them.
class PlayerEventModel : public Object {
public:
    using PlayerEvent = dataModel::event::playerEvents::PlayerEvent;

    void processPlayerEvents(const std::vector<Ref<const PlayerEvent>>& = {});
    void startProcessingEvents();
    bool hasNextPlayerEvent() const { return !_events.empty(); }
    Ref<const PlayerEvent> getNextPlayerEvent();

private:
    Inject<BaseSignal> _process{"ProcessPlayerEventsSignal"};
    std::deque<Ref<const PlayerEvent>> _events;
    bool _isReady = false;
};

}
