#pragma once
#include "base/Object.h"
#include <string_view>

namespace dataModel::event::playerEvents {

// Something happened to the player outside of the request whose answer tells it.
struct PlayerEvent : Record {
    std::string_view eventType() const; // the simple name of its class; signals of that name run its commands
    static void describe(Describe<PlayerEvent>&);
};

}
