#include "Limits.h"
#include "Casino.h"

namespace house {

namespace {

constexpr double minute = 60'000, lock = 24 * 60 * minute; // after a change

struct Limit {
    const char *name, *choices;
    double none;
};
constexpr Limit limits[] = {
    {"sessionTimeLimit", "sessionTimeLimits", 0},
    {"dailyTimeLimit", "dailyTimeLimits", 0},
    {"dailyPurchaseLimit", "dailyPurchaseLimits", -1},
    {"initialBetLimit", "initialBetLimits", -1},
};

}

bool isOpenTo(const Guest& guest, const Value& spec)
{
    return !spec.isNone() && (guest.level() >= spec["minLevel"].toInt32() || guest.unlockedThemes.contains(spec["id"].toInt32()));
}

bool isReached(const Guest& guest, const Shelf& shelf, int machine)
{
    if (guest.unlockedThemes.contains(machine))
        return true;
    const auto isComplete = [&](const Value& harbour) { // or has been, if it is collected again
        const std::span<const Value> pieces = shelf.spec("CompleteCollectionSpec", harbour.toNumber())["collection"].items();
        return guest.count("CompleteCollectionSpec", harbour.toInt32()) > 0
            || std::ranges::all_of(pieces, [&](const Value& id) { return guest.count("CollectibleSpec", id.toInt32()) > 0; });
    };
    for (const Value& map : shelf.specs("SlotsMapSpec")) {
        const std::span<const Value> harbours = map["machineSpecIds"].items();
        const auto harbour = std::ranges::find(harbours, Value(machine));
        if (harbour != harbours.end())
            return std::all_of(harbours.begin(), harbour, isComplete)
                && guest.count("MapTicketSpec", map["mapTicketSpecId"].toInt32())
                >= shelf.spec("SlotMachineSpec", machine)["mapTickets"].toInt32();
    }
    return true;
}

bool isBetAt(const Value& spec, int level, double bet)
{
    const Value* bets = nullptr;
    for (const auto& [from, values] : spec["validLineBetsByLevel"].entries()) { // in ascending order of levels
        if (Value(std::string_view(from)).toNumber() <= level)
            bets = &values;
    }
    return bets && std::ranges::find(bets->items(), Value(bet)) != bets->items().end();
}

Value acceptLimits(const Turn& turn, const Value& wanted)
{
    const Value& choices = turn.casino.shelf().spec("GameSettings", 1)["responsibleGamingLimits"];
    const Value& before = turn.guest.settings["rg"];
    const double now = turn.casino.now();
    Value accepted = Value::map();
    for (const Limit& limit : limits) {
        const std::string changeAt = std::string(limit.name) + "ChangeAt";
        const double old = before[limit.name].numberOr(limit.none), value = wanted[limit.name].numberOr(old);
        const std::span<const Value> known = choices[limit.choices].items();
        const bool isNew
            = value != old && !(before[changeAt].numberOr(0) > now) && std::ranges::find(known, Value(value)) != known.end();
        accepted.set(limit.name, isNew ? value : old);
        accepted.set(changeAt, isNew ? now + lock : before[changeAt].numberOr(0));
    }
    return accepted;
}

void countPlay(Guest& guest, double now)
{
    guest.playTime.count(now);
    guest.playTime.last = now;
}

bool isTimeUp(Guest& guest, double now)
{
    guest.playTime.count(now);
    auto isReached = [&](const char* limit, double amount) {
        const double most = guest.settings["rg"][limit].numberOr(0);
        return most > 0 && amount >= most;
    };
    const char* reason = isReached("sessionTimeLimit", guest.playTime.session / minute)
        ? "{UI.responsible_gaming_session_time_exceeded}"
        : isReached("dailyTimeLimit", guest.playTime.today / minute) ? "{UI.responsible_gaming_daily_time_exceeded}"
                                                                     : nullptr;
    // A break begins when the player is first refused. Trying again doesn't make it longer.
    if (!std::exchange(guest.playTime.isResting, reason != nullptr) || !reason)
        guest.playTime.last = now;
    if (reason)
        guest.tell(Value::map({{"_type", "PlayerLimitEvent"}, {"reason", reason}}));
    return reason;
}

std::optional<Answer> refusePlay(Turn& turn, double bet)
{
    if (isTimeUp(turn.guest, turn.casino.now()))
        return turn.fail("responsible_gaming_time_limits_exceeded");
    if (const double most = turn.guest.settings["rg"]["initialBetLimit"].numberOr(0); most > 0 && bet > most)
        return turn.fail("{UI.responsible_gaming_intial_bet_exceeded}");
    return {};
}

}
