#pragma once
#include "games/ActionData.h"
#include "records/SocialEvent.h"
#include <vector>

namespace dataModel {

// The state of a game room and the latest events in it. Base of the server's answers about a room.
struct BaseGameData : Record, IDataModel {
    int32_t id = 0, revision = 0;
    std::string status, state;
    Date serverTime, lastSocialEventTime;
    std::vector<Ref<const action::ActionData>> actions;
    std::vector<Ref<const event::socialEvents::SocialEvent>> events;
    static void describe(Describe<BaseGameData>&);
};

}
