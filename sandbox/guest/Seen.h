#pragma once
#include "../Kept.h"
#include <map>
#include <set>
#include <string>

namespace house {

// What a player has been shown, and doesn't get again.
struct Seen {
    std::set<int> messages = kept("seenMessages", messages); // ids of the messages of the day
    std::map<size_t, int> news = kept("newsHeard", news); // by place in Plan::news(), with the day since the first login
    struct Place {
        int number = 0; // 0: not among the best
        double time = 0; // in epoch milliseconds
        auto parts() { return std::tie(number, time); }
    };
    std::map<std::string, Place> places = kept("places", places); // on the leaderboards, as the player last heard, by game
    std::set<std::string> links = kept("followedLinks", links); // each is rewarded once
    double lastAd = kept("lastAd", lastAd); // when the player last saw one for another game, in epoch milliseconds
    bool mayBeAskedForStars = kept("mayBeAskedForStars", mayBeAskedForStars, true); // to rate the game in the store
};

}
