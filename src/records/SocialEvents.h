#pragma once
#include "records/PendingReward.h"
#include "records/SocialEvent.h"

namespace dataModel::event::socialEvents {

struct Chat : SocialEvent {
    std::string message;
    int32_t seatNumber = 0;
    static void describe(Describe<Chat>&);
};

struct MoversListChange : SocialEvent { // a friend's place on a leaderboard has changed
    int32_t lastMoversIndex = 0, nextMoversIndex = 0;
    Ref<const MoversListPendingReward> pendingReward;
    std::string game;
    static void describe(Describe<MoversListChange>&);
};

struct NowPlaying : SocialEvent {
    double tableId = unset, specId = unset;
    static void describe(Describe<NowPlaying>&);
};

struct Haaaay : SocialEvent { // a friend has come online
    static void describe(Describe<Haaaay>&);
};

// The list of these events, which any answer can contain.
struct SocialEventsData : Record {
    std::vector<Ref<const SocialEvent>> events;
    static void describe(Describe<SocialEventsData>&);
};

}
