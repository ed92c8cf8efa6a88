#pragma once
#include "base/Object.h"
#include <string>

namespace dataModel {

// How the game signs a player in at an outside service. All of it comes from the configuration, the secret above all.
struct OAuthData : Record {
    std::string authUrl, tokenUrl, apiKey, apiSecret, redirectUrl;
};

}
