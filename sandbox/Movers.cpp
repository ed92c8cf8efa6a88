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
        mover.set("vipSpecId", 1 + player["level"].toInt32() / 12);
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

int placeOnList(const Guest& guest, Casino& casino)
{
    if (guest.counters.gain(casino.now(), false) <= 0)
        return 0;
    const Value places = movers(guest, casino, false), own = guest.identity()["userId"];
    for (int place = 1; place <= 6; ++place) {
        if (places[size_t(place - 1)]["userId"] == own)
            return place;
    }
    return 0;
}

}
