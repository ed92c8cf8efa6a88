#include "PrizeWheel.h"
#include "../Guest.h"
#include "../Shelf.h"
#include <algorithm>

namespace house {

namespace {

constexpr int wedges[]
    = {1000, 250, 500, 750, 300, 2500, 400, 600, 250, 1500, 500, 350, 5000, 250, 800, 450, 2000, 300, 600, 10000};

int drawWedge(Random& luck) // large prizes are rarer
{
    int index = 0;
    do
        index = int(luck.whole(0, std::size(wedges) - 1));
    while (luck.uniform() * wedges[index] > 700);
    return index;
}

// A wedge has room for four signs: higher prizes are whole thousands.
double shown(double prize)
{
    constexpr double highestInFull = 9999, thousand = 1000;
    return prize > highestInFull ? std::round(prize / thousand) * thousand : prize;
}

const Value& dayMultipliers(const Shelf& shelf)
{
    return shelf.spec("PrizeWheelSpec", 1)["prizeWheelDayMultipliers"];
}

}

void PrizeWheel::taken(const Value& wheel, double now)
{
    if (wheel["levelUp"].truth())
        lastLevel = wheel["level"].toInt32();
    else
        last = now;
}

double lastWheelTurn(const Guest& guest)
{
    constexpr double day = 86'400'000; // milliseconds
    const PrizeWheel& wheel = guest.wheel;
    return wheel.last ? wheel.last - day : wheel.turnsAtOnce && guest.xp > 0 ? guest.firstLogin - 3 * day : guest.firstLogin;
}

Value turnWheel(Guest& guest, const Shelf& shelf, double now, bool isForLevel)
{
    const int index = drawWedge(guest.luck);
    const double scale = (isForLevel ? 1 : 2) * (1 + guest.level() / 5);
    Value prizes = Value::list();
    for (int wedge : wedges)
        prizes.add(shown(wedge * scale));
    // The client lights this day's sign. The last one also stands for all days after it.
    const int lastDay = int(dayMultipliers(shelf).size()) - 1;
    Value wheel = Value::map({{"_type", "com.vuviruzuvoruz.common.data.PrizeWheelPendingReward"}, {"created", now},
        {"wedgeValues", prizes}, {"wedgeIndex", index}, {"activeDays", isForLevel ? 0 : std::min(guest.wheel.days, lastDay)},
        {"levelUp", isForLevel}, {"activeFriendsPrize", guest.networkId.empty() ? 0 : 100},
        {"vipPoints", shelf.spec("VIPSpec", guest.club.tier)["pointsRequired"]}, {"level", guest.level()}});
    if (isForLevel)
        guest.give(wheel, now);
    else
        guest.inbox.rewards.push_back(wheel);
    return wheel;
}

double prizeOf(const Value& wheel, const Shelf& shelf)
{
    const Value& days = dayMultipliers(shelf);
    const size_t day = std::min(size_t(wheel["activeDays"].toNumber()), days.size() - 1);
    const auto tiers = shelf.specs("VIPSpec");
    // As it was when the wheel turned: the tier may have risen since.
    const auto then = std::ranges::find(tiers, wheel["vipPoints"], [](const Value& each) { return each["pointsRequired"]; });
    const double vip = then == tiers.end() ? 1 : std::max(1., std::floor((*then)["prizeWheelVipMultiplier"].numberOr(1)));
    return std::round(wheel["wedgeValues"][size_t(wheel["wedgeIndex"].toNumber())].toNumber() * vip * days[day].numberOr(1))
        + wheel["activeFriendsPrize"].toNumber();
}

}
