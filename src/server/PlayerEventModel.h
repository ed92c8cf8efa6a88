#pragma once
#include "records/PlayerEvent.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>
#include <vector>

namespace model {

class LoginModel;

// Keeps player events in their order until the first lobby can show them. From then on each is handled in the next frame,
// wherever the player is.
class PlayerEventModel : public Scoped {
public:
    using PlayerEvent = dataModel::event::playerEvents::PlayerEvent;

    void processPlayerEvents(const std::vector<Ref<const PlayerEvent>>& = {});
    void startProcessingEvents();
    bool hasNextPlayerEvent() const { return !_events.empty(); }
    Ref<const PlayerEvent> getNextPlayerEvent();

protected:
    void postConstruct() override;

private:
    struct Waiting {
        Ref<const PlayerEvent> event;
        std::string userId; // who was logged in when the event came; empty if it came with the login itself
    };
    Inject<BaseSignal> _process{"ProcessPlayerEventsSignal"};
    Inject<LoginModel> _login;
    std::deque<Waiting> _events;
    bool _isReady = false;
};

}
