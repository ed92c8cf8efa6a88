#include "records/PendingRewardClaim.h"
#include "reflect/Describe.h"

namespace dataModel {

PendingRewardClaim::PendingRewardClaim(const PendingReward& reward, std::string source)
    : rewardType(reward.rewardType())
    , source(std::move(source))
    , created(reward.created)
{
}

Value PendingRewardClaim::data() const
{
    return Value::map({{"rewardType", rewardType}, {"created", created.milliseconds}, {"source", source},
        {"_type", "com.vuviruzuvoruz.common.PendingRewardClaim"}});
}

void AcceptPendingRewardResult::describe(Describe<AcceptPendingRewardResult>& c)
{
    using T = AcceptPendingRewardResult;
    c.field<&T::reward>().family("dataModel");
    c.fields<&T::result, &T::grants>();
}

}
