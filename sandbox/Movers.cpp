#include "Movers.h"
#include "Guest.h"
#include "People.h"
#include "Shelf.h"

namespace house {

Value movers(const Guest& guest, const Shelf& shelf, double now)
{
    constexpr double hour = 3'600'000; // milliseconds
    const double begun = std::floor(now / hour);
    std::vector<std::pair<double, Value>> places;
    auto add = [&](const Value& person) {
        const Value& player = person["player"];
        Random dice(uint64_t(begun) * 977 + uint64_t(player["userId"].toNumber()));
        const double speed = dice.uniform() * dice.uniform() * player["level"].toNumber() * 900;
        Value mover = identity(person);
        const double chips = std::floor(speed * (0.3 + (now / hour - begun)));
        mover.set("chips", chips);
        mover.set("vipSpecId", 1 + player["level"].toInt32() / 12);
        places.emplace_back(chips, std::move(mover));
    };
    const Value people = shelf.json("people.json");
    for (const Value& person : people["people"].items()) {
        if (!person["player"].isNone())
            add(person);
    }
    for (Value person : people["others"].items()) {
        person.set("player", Value(person));
        add(person);
    }
    if (const double gain = guest.gain(now); gain > 0) {
        Value self = guest.identity();
        self.set("chips", gain);
        self.set("vipSpecId", guest.tier);
        places.emplace_back(gain, std::move(self));
    }
    std::ranges::stable_sort(places, std::greater(), [](const auto& each) { return each.first; });
    Value players = Value::list();
    for (auto& [chips, mover] : places)
        players.add(std::move(mover));
    return players;
}

int placeOnList(const Guest& guest, const Shelf& shelf, double now)
{
    if (guest.gain(now) <= 0)
        return 0;
    const Value places = movers(guest, shelf, now), own = guest.identity()["userId"];
    for (int place = 1; place <= 6; ++place) {
        if (places[size_t(place - 1)]["userId"] == own)
            return place;
    }
    return 0;
}

}
