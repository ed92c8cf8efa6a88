#pragma once
#include "../Kept.h"
#include <string_view>
#include <vector>

namespace house {

// Rewards that wait until the player takes them, and what is on its way. Times in epoch milliseconds.
struct Inbox {
    // {"_type": "AdminPendingReward", "created", "rewards": [{"amount"}]}, and other classes of the client.
    std::vector<Value> rewards = kept("pendingRewards", rewards);
    const Value& put(Value reward, double now);
    Value take(std::string_view type, double created); // undefined if it isn't there

    // From neighbours, delivered at "time": {"event", "time"} or {"reward", "time"}.
    std::vector<Value> coming = kept("coming", coming);
    std::vector<Value> takeArrived(double now);
};

}
