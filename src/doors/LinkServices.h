#pragma once
#include "base/Object.h"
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

class LinkedRequests : public Object, public ILinkedRequests {
public:
    void addRequestIds(const std::vector<std::string>& more) override { ids.insert(ids.end(), more.begin(), more.end()); }
    void setViralId(const std::string& id) override { viralId = id; }

    std::vector<std::string> ids;
    std::string viralId;
};

}
