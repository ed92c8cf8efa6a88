#pragma once
#include "base/Object.h"
#include "wiring/Command.h"
#include "wiring/Signal.h"
#include <string>

namespace dataModel::view {

// How the game signs a player in at an outside service. All of it comes from the configuration, the secret above all.
struct OAuthData : Record {
    std::string authUrl, tokenUrl; // the page where the player agrees, and the address that gives the access token
    std::string apiKey, apiSecret;
    std::string redirectUrl; // where the page returns to
    static void describe(Describe<OAuthData>&);
};

}

namespace signals::command {

struct BetableAuthCommandSignal : Signal<const dataModel::view::OAuthData&> { };

}

namespace command {

// The place for the sign-in at the real-money service, which needs a contract with that service first.
// "BetableAuthCompleteSignal" is for its end.
class BetableAuthCommand : public Command {
public:
    void execute(const dataModel::view::OAuthData&) { }
};

}
