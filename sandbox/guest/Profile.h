#pragma once
#include "../Kept.h"
#include <map>
#include <set>
#include <string>

namespace house {

// What a player tells of himself, and how he stands to others.
struct Profile {
    std::map<std::string, std::string> texts = kept("profile", texts); // his own, by field
    std::string uploadKey; // the path at which the storage accepts a picture from him
    std::set<std::string> follows = kept("follows", follows);
    std::set<std::string> ignored = kept("ignored", ignored); // players whose messages and gifts he doesn't get
    std::map<std::string, double> reports = kept("reports", reports); // players he has reported, with the day since 1970
};

}
