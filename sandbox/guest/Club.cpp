#include "Club.h"
#include "../Guest.h"
#include "../Shelf.h"

namespace house {

int Club::total(const Shelf& shelf) const
{
    return std::max(points, shelf.spec("VIPSpec", tier)["pointsRequired"].toInt32());
}

void Club::add(int more, const Shelf& shelf)
{
    points = total(shelf) + more;
    for (;; ++tier) {
        const Value& next = shelf.spec("VIPSpec", tier + 1);
        if (next.isNone() || next["pointsRequired"].toInt32() > points)
            return;
    }
}

void earnPoints(Guest& guest, const Shelf& shelf, const char* activity, double now, const std::vector<Value>& friends)
{
    const int points
        = shelf.spec("GameSettings", 1)["vip"]["earn"][activity].toInt32() * int(std::max<size_t>(1, friends.size()));
    if (points <= 0)
        return;
    Value reward = Value::map({{"_type", "com.vuviruzuvoruz.rnx.VIPPendingReward"}, {"earningType", activity}, {"points", points},
        {"seq", ++guest.club.numEarned}});
    if (!friends.empty())
        reward.set(
            "reasonData", Value::map({{"friendName", friends[0]["name"]}, {"friendImage", friends[0]["picture"].textOr("")}}));
    guest.give(std::move(reward), now);
}

}
