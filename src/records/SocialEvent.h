#pragma once
#include "records/PlayerIdentity.h"

namespace dataModel::event::socialEvents {

// What another player did.
struct SocialEvent : Record {
    Ref<const PlayerIdentity> sender;
    Date time; // of the server
    std::string_view eventType() const; // the simple name of its class; signals of that name run its commands
    static void describe(Describe<SocialEvent>&);
};

}
