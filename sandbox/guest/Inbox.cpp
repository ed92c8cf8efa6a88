#include "Inbox.h"
#include <algorithm>

namespace house {

const Value& Inbox::put(Value reward, double now)
{
    // Clients identify rewards by their time, so each needs a different one.
    while (std::ranges::any_of(rewards, [&](const Value& other) { return other["created"].toNumber() == now; }))
        ++now;
    reward.set("created", now);
    if (Value gift = reward["gift"]; !gift.isNone()) {
        gift.set("timestamp", now);
        reward.set("gift", gift);
    }
    rewards.push_back(std::move(reward));
    return rewards.back();
}

Value Inbox::take(std::string_view type, double created)
{
    const auto found = std::ranges::find_if(rewards,
        [&](const Value& reward) { return type.ends_with(reward["_type"].text()) && reward["created"].toNumber() == created; });
    if (found == rewards.end())
        return {};
    Value reward = std::move(*found);
    rewards.erase(found);
    return reward;
}

std::vector<Value> Inbox::takeArrived(double now)
{
    std::vector<Value> arrived;
    std::erase_if(coming, [&](const Value& each) {
        const bool isHere = each["time"].toNumber() <= now;
        if (isHere)
            arrived.push_back(each);
        return isHere;
    });
    return arrived;
}

}
