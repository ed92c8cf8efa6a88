#pragma once
#include "base/Object.h"
#include <string_view>

namespace dataModel::event::playerEvents {

// Something that has happened to the player. Any answer of the server can contain such events.
struct PlayerEvent : Record {
    std::string_view eventType() const; // its class name without namespace; the signal of that name handles it
    static void describe(Describe<PlayerEvent>&);
};

}
