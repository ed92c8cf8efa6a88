#pragma once
#include "base/Value.h"
#include "wiring/Signal.h"

namespace dataModel {

// A post that the player shares with friends. Fill it and dispatch it with PublishFeedSignal.
struct PublishFeedData : Record {
    // Ids of ViralFeedSpecs
    static constexpr int32_t LEVEL_UP_FEED = 1, DAILY_3_BLACKJACKS_FEED = 2, BUSTED_FEED = 3, WINNER_FEED = 4, RENO_FEED = 5,
                             DAILY_3_BLACKJACKS_WITH_FRIENDS_FEED = 6, WE_ARE_ON_FIRE_FEED = 7, SPADE_FLUSH_FEED = 8,
                             SPADES_FLUSH_FEED = 9, HEARTS_FLUSH_FEED = 10, CLUBS_FLUSH_FEED = 11, DIAMONDS_FLUSH_FEED = 12,
                             BEG_FOR_CHIPS_FEED = 13, PRIZE_WHEEL_SHARE_FEED = 28, INVITE_REWARD_SHARE_FEED = 29,
                             LEVEL_UP_WHEEL_SHARE_FEED = 45, BIG_WIN_FEED_ID = 60, PLAYERS_CLUB_BRONZE_LEVEL_UP = 201,
                             PLAYERS_CLUB_SILVER_LEVEL_UP = 202, PLAYERS_CLUB_GOLD_LEVEL_UP = 203,
                             PLAYERS_CLUB_PLATINUM_LEVEL_UP = 204, PLAYERS_CLUB_DIAMOND_LEVEL_UP = 205, WANT_KEYS = 400,
                             PLAYER_PROFILE_UPDATE = 500, POKER_TOURNAMENT_FEED = 601;
    static constexpr int32_t PLANE_TICKETS_FEED_OFFSET = 100; // added to the id of a ticket
    int32_t feedSpecId = 0;
    int32_t appData = 0; // the win, level or prize of the post; larger amounts are cut to their low 32 bits
    std::string to; // recipients' ids at the network, separated by ","
    Value customData; // data of a story; none: a plain post
    bool explicitlyShared = true; // the player has asked for it
    std::string message; // text written by the player
    std::string imageUrl; // asset path; empty: the picture of the feed's spec
};

}

namespace signals {

struct PublishFeedSignal : Signal<const dataModel::PublishFeedData&> { };

}
