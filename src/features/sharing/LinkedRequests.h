#pragma once
#include "base/Object.h"
#include <string>
#include <vector>

namespace service {

// Requests of the social network from the link that opened the game.
struct LinkedRequests : Object {
    std::vector<std::string> ids;
    std::string viralId;
};

}
