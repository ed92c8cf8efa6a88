#include "People.h"
#include "Shelf.h"
#include "base/Random.h"

namespace house {

Value identity(const Value& person)
{
    Value identity = Value::map({{"userId", person["player"]["userId"].textOr("0")}, {"firstName", person["first_name"]},
        {"lastName", person["last_name"]}, {"fullName", person["name"]}, {"network", "FACEBOOK"},
        {"networkUserId", person["id"]}});
    constexpr const char* houses[] = {"HEARTS", "DIAMONDS", "CLUBS", "SPADES"};
    identity.set("houseSuit", houses[size_t(std::abs(person["player"]["userId"].toNumber())) % std::size(houses)]);
    if (person.has("picture"))
        identity.set("imageUrl", person["picture"]);
    return identity;
}

Value strangerAt(Value person, double now)
{
    constexpr double hour = 3'600'000; // milliseconds
    // 5101: a blackjack room, 0: in a lobby.
    constexpr int machines[] = {4101, 4102, 4103, 4301, 4302, 4303, 4304, 4305, 5101, 5101, 0, 0};
    Random dice(uint64_t(now / hour) * 31 + uint64_t(person["userId"].toNumber()));
    person.set("machine", machines[size_t(dice.whole(0, std::size(machines) - 1))]);
    person.set("player", Value(person));
    return person;
}

std::vector<Value> playersOf(const Shelf& shelf, std::initializer_list<const char*> circles)
{
    const Value known = shelf.json("people.json");
    std::vector<Value> all;
    for (const char* circle : circles) {
        for (const Value& person : known[circle].items()) {
            const Value& player = person.has("player") ? person["player"] : person;
            if (!player.has("userId") || (player.has("online") && !player["online"].truth()))
                continue;
            Value record = person;
            record.set("player", player);
            all.push_back(std::move(record));
        }
    }
    return all;
}

Value toldIn(std::string_view locale, const Value& value, const Shelf& shelf)
{
    if (value.kind() == Value::Kind::List) {
        Value list = Value::list();
        for (const Value& each : value.items())
            list.add(toldIn(locale, each, shelf));
        return list;
    }
    if (value.kind() == Value::Kind::Text)
        return shelf.said(value.text(), locale);
    if (value.kind() != Value::Kind::Map)
        return value;
    if (const Value& id = value["person"]; !id.isNone()) {
        const Value people = shelf.json("people.json");
        for (const Value& person : people["people"].items()) {
            if (person["player"]["userId"] == id)
                return identity(person);
        }
    }
    Value map = Value::map();
    for (const auto& [key, each] : value.entries())
        map.set(key, toldIn(locale, each, shelf));
    return map;
}

Value neighbour(const Shelf& shelf, std::string_view userId)
{
    const Value people = shelf.json("people.json");
    for (Value person : people["people"].items()) {
        if (person["player"]["userId"] == Value(userId))
            return person;
        if (person["player"].isNone() && person["id"] == Value(userId)) { // a friend who has joined after an invitation
            person.set("player", Value::map({{"userId", userId}, {"level", 1}, {"chips", 5000}}));
            return person;
        }
    }
    for (Value person : people["others"].items()) {
        if (person["userId"] != Value(userId))
            continue;
        person.set("player", Value(person));
        return person;
    }
    return {};
}

Value chatLines(const Shelf& shelf, std::string_view locale)
{
    return shelf.json("people.json")["chatter"][locale.starts_with("de") ? "de" : "en"];
}

}
