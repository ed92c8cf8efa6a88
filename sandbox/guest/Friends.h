#pragma once
#include "../Kept.h"
#include "../Said.h"
#include <map>
#include <set>
#include <string>
#include <vector>

namespace house {

// A player's friends at the social network, and what they and the player send each other through it; see features/Friends.cpp.
struct Friends {
    bool areKnown = kept("hasFriends", areKnown); // the client has sent their list
    std::set<std::string> aboard = kept("aboard", aboard); // have joined after the player's invitation
    Said news; // what those who play in this house have done lately

    std::vector<Value> letters = kept("letters", letters); // requests to the player, some of which arrive later
    std::set<std::string> acceptedRequests = kept("acceptedRequests", acceptedRequests);
    double lastSurprise = kept("lastSurprise", lastSurprise); // when one of them last sent a request without being asked

    // Both by the receiver's network id and the kind of request.
    std::map<std::string, std::map<int, double>> requestsSent = kept("requestsSent", requestsSent); // when the last one went out
    std::map<std::pair<std::string, int>, double> products; // what those are about that the player is still writing
    std::map<int, double> feedsSent = kept("feedsSent", feedsSent); // posts to all of them, by kind
};

}
