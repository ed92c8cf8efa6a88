#pragma once
#include "records/PlayerEvent.h"
#include "wiring/Inject.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <deque>
#include <vector>

namespace model {

class LoginModel;

// Player events wait here, in the order in which they came, until the lobby is there to show them.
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
        std::string userId; // who was logged in when it came; it may come with the login itself
    };
    Inject<BaseSignal> _process{"ProcessPlayerEventsSignal"};
    Inject<LoginModel> _login;
    std::deque<Waiting> _events;
    bool _isReady = false;
};

}
