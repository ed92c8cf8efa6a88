#pragma once
#include "wiring/Signal.h"

namespace dataModel::event {
class IDelayedEvent;
namespace playerEvents {
struct PlayerEvent;
}
namespace socialEvents {
struct SocialEvent;
}
}

// For each event class that has a handler, one of these signals is registered under the event's name. Events without one are
// ignored.
namespace signals {

struct PlayerEventCommandSignal : Signal<const dataModel::event::playerEvents::PlayerEvent&> { };
struct DelayedEventCommandSignal : Signal<const dataModel::event::playerEvents::PlayerEvent&> { };
struct SocialEventCommandSignal : Signal<const dataModel::event::socialEvents::SocialEvent&> { };
// Processes the events that wait for this moment, see records/IDelayedEvent.h.
struct ProcessDelayedEventsCommandSignal : Signal<uint32_t> { };

}
