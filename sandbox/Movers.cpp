#include "Movers.h"
#include "Casino.h"
#include "People.h"

namespace house {

Value movers(const Guest& guest, Casino& casino, bool atTables)
{
    constexpr double hour = 3'600'000; // milliseconds
    const double now = casino.now(), begun = std::floor(now / hour);
    std::vector<std::pair<double, Value>> places;
    auto add = [&](const Value& person) {
        const Value& player = person["player"];
        Random dice(uint64_t(begun) * 977 + uint64_t(player["userId"].toNumber()) + 31 * atTables);
        const double speed = dice.uniform() * dice.uniform() * player["level"].toNumber() * 900;
        Value mover = identity(person);
        const double luck = 0.3 + dice.uniform(); // some win early in the hour, others late: so they overtake each other
        const double chips = std::floor(1.3 * speed * std::pow(now / hour - begun, luck));
        mover.set("chips", chips);
        mover.set("vipSpecId", clubTierOf(player));
        places.emplace_back(chips, std::move(mover));
    };
    for (const Value& person : simulatedFriendsOf(casino, guest)) {
        if (person["player"]["online"].truth())
            add(person);
    }
    const Value people = casino.shelf().json("people.json");
    for (Value person : people["others"].items()) {
        person.set("player", Value(person));
        add(person);
    }
    for (const Guest& each : casino.guests()) {
        if (const double gain = each.counters.gain(now, atTables); gain > 0) {
            Value mover = each.identity();
            mover.set("chips", gain);
            mover.set("vipSpecId", each.club.tier);
            places.emplace_back(gain, std::move(mover));
        }
    }
    std::ranges::stable_sort(places, std::greater(), [](const auto& each) { return each.first; });
    Value players = Value::list();
    for (auto& [chips, mover] : places)
        players.add(std::move(mover));
    return players;
}

namespace {

// Among the best six, as players see them; 0: the guest isn't there.
int placeOnList(const Guest& guest, Casino& casino, bool atTables)
{
    if (guest.counters.gain(casino.now(), atTables) <= 0)
        return 0;
    const Value places = movers(guest, casino, atTables), own = guest.identity()["userId"];
    for (int place = 1; place <= 6; ++place) {
        if (places[size_t(place - 1)]["userId"] == own)
            return place;
    }
    return 0;
}

}

Value placeNews(Guest& guest, Casino& casino, Value event, bool hasPrize)
{
    constexpr double hour = 3'600'000, pause = hour / 6; // milliseconds
    const double now = casino.now();
    const bool atTables = event["game"] == Value("BLACKJACK");
    Seen::Place& told = guest.seen.places[event["game"].toText()];
    const bool isNewList = std::floor(told.time / hour) != std::floor(now / hour);
    if (!isNewList && told.number && now < told.time + pause)
        return {};
    const int place = placeOnList(guest, casino, atTables), before = isNewList ? 0 : told.number;
    told = {place, now};
    if (place == before)
        return {};
    Value prize = event["pendingReward"];
    event.set("pendingReward", Value());
    event.set("lastMoversIndex", before);
    event.set("nextMoversIndex", place);
    if (!place || (before && place > before))
        return event;
    event.set("type", event["_type"]); // friends get it as one of their social events
    tellFriends(casino, guest, event);
    if (hasPrize && !prize.isNone()) {
        prize.set("place", place);
        guest.give(std::move(prize), now);
        event.set("pendingReward", guest.inbox.rewards.back());
    }
    return event;
}

}
