#pragma once
#include "records/PlayerIdentity.h"

namespace dataModel::event::socialEvents {

// Something that another player has done.
struct SocialEvent : Record {
    Ref<const PlayerIdentity> sender;
    Date time; // server time
    std::string_view eventType() const; // its class name without namespace; the signal of that name handles it
    static void describe(Describe<SocialEvent>&);
};

}
