#pragma once
#include <string>
#include <vector>

namespace service {

// Rewards that a link from a friend's page promises.
class IClaimService {
public:
    virtual ~IClaimService() = default;
    virtual void setAction(const std::string& action) = 0; // "feed/..." of the game server
    virtual void claimWithAccessToken(const std::string& action, const std::string& accessToken) = 0;
    virtual void claimWithFBUserId(const std::string& fbUserId) = 0;
};

// Requests of the social network that a link has brought.
class ILinkedRequests {
public:
    virtual ~ILinkedRequests() = default;
    virtual void addRequestIds(const std::vector<std::string>&) = 0;
    virtual void setViralId(const std::string&) = 0;
};

}
