#include "service/NullViralService.h"
#include "data/Json.h"
#include "service/ServiceHub.h"

namespace service {

void NullViralService::acceptPendingRewardClaims(const Claims& claims)
{
    Value list = Value::list();
    for (const auto& claim : claims)
        list.add(claim.data());
    post("common/acceptReward", {{"pendindRewardClaims", json::write(list)}, {"newHandler", true}},
        &NullViralService::rewardsAccepted);
}

void NullViralService::rewardsAccepted(const Value& answer)
{
    bool hasGained = false;
    for (const Value& each : answer.items()) {
        const auto result = hub->serializer.fromObject<dataModel::AcceptPendingRewardResult>(each);
        if (!result)
            break;
        hasGained = hasGained || result->result == dataModel::AcceptPendingRewardResult::SUCCESS;
        _result->dispatch(*result);
    }
    if (hasGained)
        _playerData->dispatch();
}

}
