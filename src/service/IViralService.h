#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace dataModel {
struct PendingReward;
struct PendingRewardClaim;
}

namespace service {

// What players send each other through their network.
class IViralService {
public:
    virtual ~IViralService() = default;
    virtual void acceptPendingReward(const dataModel::PendingReward&) = 0; // both end in PendingRewardResultSignal
    virtual void acceptPendingRewardClaims(const std::vector<dataModel::PendingRewardClaim>&) = 0;
    virtual uint32_t numRequests() const { return 0; } // that wait for an answer, as the inbox counts them
    virtual void setCheckAppRequestInterval(int seconds) = 0; // -1: not any more
};

// What players drink at the tables.
class IDrinkStoreService {
public:
    virtual ~IDrinkStoreService() = default;
    virtual void getDrinkStates() = 0;
    virtual void buyDrink(int32_t specId, const std::string& currencyType) = 0;
};

}
