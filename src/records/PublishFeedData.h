#pragma once
#include "base/Value.h"
#include "wiring/Signal.h"

namespace dataModel {

// What the player shares with his friends. Whoever offers it fills this and sends it with PublishFeedSignal.
struct PublishFeedData : Record {
    static constexpr int32_t BEG_FOR_CHIPS_FEED = 13, PRIZE_WHEEL_SHARE_FEED = 28, LEVEL_UP_WHEEL_SHARE_FEED = 45,
                             WANT_KEYS = 400, PLAYER_PROFILE_UPDATE = 500, POKER_TOURNAMENT_FEED = 601;
    int32_t feedSpecId = 0;
    int32_t appData = 0; // the win, level or prize that it is about; of larger amounts the low 32 bits
    std::string to; // ids at the network, joined by ","
    Value customData; // of a story; with none it is a plain post
    bool explicitlyShared = true; // the player wants it
    std::string message; // in his own words
    std::string imageUrl; // an asset; without one that of the feed's kind
};

}

namespace signals {

struct PublishFeedSignal : Signal<const dataModel::PublishFeedData&> { };

}
