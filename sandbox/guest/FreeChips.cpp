#include "FreeChips.h"
#include "../Guest.h"
#include "../Shelf.h"
#include <utility>

namespace house {

namespace {

double freeChips(const Guest& guest, const Shelf& shelf, const char* forWhat)
{
    const Value& amount = shelf.spec("FreeChipSpec", 1)["chipAmount"][forWhat];
    return amount["base"].toNumber() + guest.level() * amount["levelBonus"].toNumber();
}

}

double timeToFreeChips(const Guest& guest, const Shelf& shelf, double now)
{
    return guest.freeChips.last + shelf.spec("VIPSpec", guest.club.tier)["freeChipTimer"].numberOr(0) * 60'000 - now;
}

void takeFreeChips(Guest& guest, const Shelf& shelf, double now, bool asPending)
{
    const double amount = freeChips(guest, shelf, "claimFreeChips");
    guest.freeChips = {now, asPending ? 0 : amount};
    guest.chips += guest.freeChips.lastAmount;
    if (asPending)
        guest.give(
            Value::map({{"_type", "com.vuviruzuvoruz.common.FreeChipDripPendingReward"},
                {"rewards", Value::list({Value::map({{"_type", "com.vuviruzuvoruz.slots.ChipsGrant"}, {"amount", amount}})})}}),
            now);
}

bool Help::isDueChips(double now) const
{
    constexpr double untilNextChips = 4 * 60 * 60'000;
    return now - lastChips >= untilNextChips;
}

Value Help::chips() const // a bonus without a package
{
    return Value::map({{"packageSpecId", 0}, {"bonusMultiplier", hasChips ? 1 : 0}, {"source", "BUST_OUT_CHIPS"}});
}

void offerHelp(Guest& guest, double now)
{
    constexpr double saleTime = 60 * 60'000, multiplier = 2;
    guest.help.offered = now;
    guest.help.hasChips = guest.help.isDueChips(now);
    Value offers = guest.sales.begin("BUST_OUT", {11, 12, 13, 14, 15, 16}, multiplier, now, saleTime);
    offers.add(guest.help.chips());
    guest.tell(Value::map({{"_type", "BustOutBonus"}, {"packageBonuses", offers}}));
}

bool takeHelp(Guest& guest, const Shelf& shelf, double now)
{
    if (!std::exchange(guest.help.hasChips, false))
        return false;
    guest.help.lastChips = now;
    guest.chips += freeChips(guest, shelf, "bustOut");
    return true;
}

}
