#pragma once
#include "base/Value.h"
#include "wiring/Signal.h"

namespace dataModel {

// A post that the player shares with his friends. Fill it and dispatch it with PublishFeedSignal.
struct PublishFeedData : Record {
    static constexpr int32_t BEG_FOR_CHIPS_FEED = 13, PRIZE_WHEEL_SHARE_FEED = 28, LEVEL_UP_WHEEL_SHARE_FEED = 45,
                             WANT_KEYS = 400, PLAYER_PROFILE_UPDATE = 500, POKER_TOURNAMENT_FEED = 601;
    int32_t feedSpecId = 0;
    int32_t appData = 0; // the win, level or prize of the post; larger amounts are cut to their low 32 bits
    std::string to; // recipients' ids at the network, separated by ","
    Value customData; // data of a story; none: a plain post
    bool explicitlyShared = true; // the player himself has asked for it
    std::string message; // text written by the player
    std::string imageUrl; // asset path; empty: the picture of the feed's spec
};

}

namespace signals {

struct PublishFeedSignal : Signal<const dataModel::PublishFeedData&> { };

}
