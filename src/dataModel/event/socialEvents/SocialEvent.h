#pragma once
#include "base/Date.h"
#include "base/Object.h"

namespace dataModel::event::socialEvents {

// What another player did.
struct SocialEvent : Record {
    Date time; // of the server
    static void describe(Describe<SocialEvent>&);
};

}
