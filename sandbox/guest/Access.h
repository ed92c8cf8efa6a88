#pragma once
#include "../Kept.h"
#include <map>
#include <string>

namespace house {

// How a player proves who they are, and the session that they get for it. Passwords and tokens are only kept as hashes, see
// Secrets.h.
struct Access {
    std::string email = kept("email", email);
    bool emailOptedIn = kept("emailOptedIn", emailOptedIn); // wants news by e-mail
    std::string password = kept("password", password);
    std::string sentPassword = kept("sentPassword", sentPassword); // by e-mail; replaces the other one when it is used
    std::map<std::string, std::string> tokens = kept("loginTokens", tokens); // by device; "": for any
    std::map<std::string, std::string> usedTokens = kept("usedTokens", usedTokens); // with which each device has last logged in
    std::string device = kept("device", device); // to which an account without e-mail address and password belongs

    bool takesPassword(std::string_view given);
    bool hasToken(const std::string& device) const { return tokens.contains(device) || tokens.contains(""); }
    bool takesToken(const std::string& device, std::string_view given);
    void giveToken(const std::string& device, std::string_view token);

    std::string session; // of the last login
    std::string formerSession; // the one that the client has renewed with it, or empty
    std::string contextId; // of the last client: an older one reads in it that the guest plays elsewhere now
    bool mustLogIn = false; // for tests: refuses the session. The client then logs in again by itself
    bool isNew = kept("isNew", isNew, true); // until the first login is answered
};

}
