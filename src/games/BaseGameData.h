#pragma once
#include "games/ActionData.h"
#include "records/SocialEvent.h"
#include <vector>

namespace dataModel {

// A game room as each answer about it shows it: its state, and what happened there of late.
struct BaseGameData : Record, IDataModel {
    int32_t id = 0, revision = 0;
    std::string status, state;
    Date serverTime, lastSocialEventTime;
    std::vector<Ref<const action::ActionData>> actions;
    std::vector<Ref<const event::socialEvents::SocialEvent>> events;
    static void describe(Describe<BaseGameData>&);
};

}
