#include "Casino.h"
#include "Gifts.h"
#include "base/Numbers.h"

// The daily prize wheel. The server decides the result before the wheel turns.
namespace house {

namespace {

Answer dailyWheel(Turn& turn)
{
    constexpr double day = 86'400'000; // milliseconds
    Guest& guest = turn.guest;
    const double now = turn.casino.now();
    for (const Value& reward : guest.inbox.rewards) {
        if (reward.has("wedgeIndex") && !reward["levelUp"].truth())
            return reward; // the last wheel hasn't been claimed yet
    }
    if (now - guest.wheel.last < day)
        return turn.fail("{UI.refused_soon}");
    // On the days between two wheels the guest has missions: one day, or two after playing past midnight.
    const double since = std::floor(now / day) - std::floor(guest.wheel.last / day);
    guest.wheel.days = since <= 3 ? guest.wheel.days + 1 : 0;
    turnWheel(guest, turn.casino.shelf(), now, false);
    Value& wheel = guest.inbox.rewards.back();
    if (!guest.networkId.empty())
        wheel.set("giftOffer", gifts::offerAfterWin(turn));
    return wheel;
}

}

void servePrizeWheel(Routes& routes)
{
    routes.post("common/vipPrizeWheel", dailyWheel);
}

}
