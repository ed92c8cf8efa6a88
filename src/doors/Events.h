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

// One instance under the name of each event that somebody shows; an event without one goes unnoticed.
namespace signals {

struct PlayerEventCommandSignal : Signal<const dataModel::event::playerEvents::PlayerEvent&> { };
struct DelayedEventCommandSignal : Signal<const dataModel::event::playerEvents::PlayerEvent&> { };
struct SocialEventCommandSignal : Signal<const dataModel::event::socialEvents::SocialEvent&> { };
struct ProcessDelayedEventsCommandSignal : Signal<uint32_t> { }; // one of the moments of records/IDelayedEvent.h

}
