#pragma once
#include "dataModel/PendingRewardClaim.h"
#include "service/BaseService.h"
#include "service/IViralService.h"

namespace service {

// For players without the social network: they have rewards too, and nobody's requests.
class NullViralService : public BaseService, public IViralService {
public:
    NullViralService() { queuesRequests = true; } // no reward is lost to the next one

    using Claims = std::vector<dataModel::PendingRewardClaim>;
    void acceptPendingReward(const dataModel::PendingReward& reward) override
    {
        acceptPendingRewardClaims({Claims::value_type(reward)});
    }
    void acceptPendingRewardClaims(const Claims&) override;
    void setCheckAppRequestInterval(int) override { }

private:
    void rewardsAccepted(const Value& answer);

    Inject<signals::PendingRewardResultSignal> _result;
    Inject<BaseSignal> _playerData{"PlayerDataCommandSignal"};
};

}
