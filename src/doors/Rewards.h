#pragma once
#include "base/Object.h"
#include "display/Forward.h"
#include <functional>

namespace dataModel {
struct PendingReward;
}

namespace view {

// Registered under the class name of the reward.
using MakeRewardView = std::function<Ref<display::DisplayObject>(const dataModel::PendingReward&)>;
using MakeSubscriptionView = std::function<Ref<display::DisplayObject>(int32_t packageSpecId, int32_t rewardSpecId,
    bool isNew)>; // "DailySubscriptionRewardView"; isNew: just bought, no day has been claimed

}
