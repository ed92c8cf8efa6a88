#pragma once
#include "../Kept.h"
#include <map>
#include <set>
#include <string>

namespace house {

// How players describe themselves, and how they stand to others.
struct Profile {
    std::map<std::string, std::string> texts = kept("profile", texts); // the player's own, by field
    std::string uploadKey; // the path at which the storage accepts a picture from the player
    std::set<std::string> follows = kept("follows", follows);
    std::set<std::string> ignored = kept("ignored", ignored); // players whose messages and gifts don't arrive
    std::map<std::string, double> reports = kept("reports", reports); // reported players, with the day since 1970
};

}
