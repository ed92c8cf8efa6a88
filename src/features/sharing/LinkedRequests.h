#pragma once
#include "base/Object.h"
#include <string>
#include <vector>

namespace service {

// Requests of the social network that a link has brought.
struct LinkedRequests : Object {
    std::vector<std::string> ids;
    std::string viralId;
};

}
