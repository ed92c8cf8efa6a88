#pragma once
#include "display/Events.h"

namespace kit {

// "change": what one reads of a control is another value now, whoever changed it.
class ChangeEvent : public display::Event {
public:
    explicit ChangeEvent(bool byPlayer)
        : Event(display::EventType::Change)
        , byPlayer(byPlayer)
    {
    }
    const bool byPlayer; // false: code has written it
};

}
