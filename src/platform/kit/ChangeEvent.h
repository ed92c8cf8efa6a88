#pragma once
#include "display/Events.h"

namespace kit {

// The event "change": a control's value has changed, by the player or by code.
class ChangeEvent : public display::Event {
public:
    explicit ChangeEvent(bool byPlayer)
        : Event(display::EventType::Change)
        , byPlayer(byPlayer)
    {
    }
    const bool byPlayer; // false: changed by code
};

}
