#include "People.h"
#include "Casino.h"
#include "base/Random.h"
#include "blackjack/Table.h"
#include "slots/Contest.h"

namespace house {

Value identity(const Value& person)
{
    Value identity = Value::map({{"userId", person["player"]["userId"].textOr("0")}, {"firstName", person["first_name"]},
        {"lastName", person["last_name"]}, {"fullName", person["name"]}, {"network", "FACEBOOK"},
        {"networkUserId", person["id"]}});
    constexpr const char* houses[] = {"HEARTS", "DIAMONDS", "CLUBS", "SPADES"};
    identity.set("houseSuit",
        person["houseSuit"].textOr(houses[size_t(std::abs(person["player"]["userId"].toNumber())) % std::size(houses)]));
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
            if (!player.has("userId") || shelf.isPlayed(person["id"].text())
                || (player.has("online") && !player["online"].truth()))
                continue;
            Value record = person;
            record.set("player", player);
            all.push_back(std::move(record));
        }
    }
    return all;
}

Guest* guestOnNetwork(Casino& casino, std::string_view networkId)
{
    return networkId.empty() ? nullptr : casino.find([&](const Guest& each) { return each.networkId == networkId; });
}

Guest* guestMeant(Casino& casino, std::string_view userId)
{
    if (Guest* guest = casino.guest(userId))
        return guest;
    const Value people = casino.shelf().json("people.json");
    for (const Value& person : people["people"].items()) {
        if (person["player"]["userId"] == Value(userId))
            return guestOnNetwork(casino, person["id"].text());
    }
    return nullptr;
}

Value placeOf(const Guest& guest)
{
    if (const Contest* contest = guest.slots.contest.get();
        contest && contest->isHere(guest)) // without an id it can't be entered
        return Value::map({{"gameSpecId", contest->book().id}, {"gameId", contest->isOpen() ? contest->book().id : 0}});
    if (const Value table = guest.holdem.tableWith ? guest.holdem.tableWith(guest.id) : Value(); !table.isNone())
        return table;
    const auto& table = guest.cards.table;
    const bool isAtTable = table && table->isOnScreen(guest); // the guest may have been called back from there
    if (isAtTable && table->rules.seats > 1) // the lesson has one seat only
        return Value::map({{"gameSpecId", table->rules.id}, {"gameId", table->id}});
    // Nobody tells when a guest goes from a bingo hall to a machine, so the machine counts.
    const int machine = isAtTable ? 0 : guest.slots.machine;
    return Value::map({{"gameSpecId", machine ? machine : guest.bingo.hall}, {"gameId", 0}});
}

Value personOf(const Guest& guest)
{
    const Value who = guest.identity();
    Value person = Value::map({{"id", guest.networkId}, {"name", who["fullName"]}, {"first_name", who["firstName"]},
        {"last_name", who["lastName"]}, {"houseSuit", who["houseSuit"]},
        {"player",
            Value::map({{"userId", guest.id}, {"level", guest.level()}, {"chips", guest.chips},
                {"machine", placeOf(guest)["gameSpecId"]}, {"lastLogin", guest.lastLogin}, {"clubTier", guest.club.tier},
                {"isGuest", true}})}});
    if (!guest.picture.empty())
        person.set("picture", guest.picture);
    return person;
}

std::vector<Value> friendsOf(Casino& casino, const Guest& guest)
{
    constexpr double hour = 3'600'000; // milliseconds
    std::vector<Value> friends;
    const Value people = casino.shelf().json("people.json");
    for (Value person : people["people"].items()) {
        const Value id = person["id"];
        if (id == Value(guest.networkId))
            continue;
        Value player = person["player"];
        if (const Guest* other = guestOnNetwork(casino, id.text())) {
            const Value point = player["point"].numberOr(1);
            person = personOf(*other);
            player = person["player"];
            player.set("online", other->isHere(casino.now()));
            player.set("point", point);
        } else if (player.isNone() && guest.friends.aboard.contains(id.toText()))
            player = Value::map({{"userId", id}, {"level", 1}, {"chips", 5000}, {"online", false}});
        if (!player.isNone()) {
            if (!player.has("lastLogin"))
                player.set("lastLogin", casino.now() - (player["online"].truth() ? 0 : 20) * hour);
            person.set("player", player);
        }
        friends.push_back(std::move(person));
    }
    return friends;
}

void tellFriends(Casino& casino, const Guest& guest, Value event)
{
    if (guest.networkId.empty())
        return;
    event.set("sender", guest.identity());
    for (const Value& person : friendsOf(casino, guest)) {
        if (Guest* other = guestOnNetwork(casino, person["id"].text()); other && other->isHere(casino.now()))
            other->friends.news.add(event, casino.now());
    }
}

std::vector<Value> simulatedFriendsOf(Casino& casino, const Guest& guest)
{
    std::vector<Value> friends = friendsOf(casino, guest);
    std::erase_if(friends, [&](const Value& each) {
        const Value& player = each["player"];
        return player.isNone() || player["isGuest"].truth() || guest.profile.ignored.contains(player["userId"].toText());
    });
    return friends;
}

Value addressedTo(Guest& guest, const Value& value, Casino& casino)
{
    if (value.kind() == Value::Kind::List) {
        Value list = Value::list();
        for (const Value& each : value.items())
            list.add(addressedTo(guest, each, casino));
        return list;
    }
    if (value.text().starts_with('{'))
        return Value::map({{"said", value}});
    if (value.kind() != Value::Kind::Map)
        return value;
    if (const Value& id = value["person"]; !id.isNone()) {
        const std::vector<Value> friends = simulatedFriendsOf(casino, guest);
        const auto named = std::ranges::find(friends, id, [](const Value& each) { return each["player"]["userId"]; });
        if (named != friends.end())
            return identity(*named);
        if (!friends.empty())
            return identity(friends[size_t(id.toNumber()) % friends.size()]);
    }
    Value map = Value::map();
    for (const auto& [key, each] : value.entries())
        map.set(key, addressedTo(guest, each, casino));
    return map;
}

Value neighbour(const Shelf& shelf, std::string_view userId)
{
    const Value people = shelf.json("people.json");
    for (Value person : people["people"].items()) {
        if (person["player"]["userId"] == Value(userId))
            return person;
        if (person["player"].isNone() && person["id"] == Value(userId)) { // a friend who has joined after an invitation
            person.set("player", Value::map({{"userId", userId}, {"level", 1}, {"chips", 5000}, {"online", false}}));
            return person;
        }
    }
    for (const char* circle : {"others", "cardPlayers"}) {
        for (Value person : people[circle].items()) {
            if (person["userId"] != Value(userId))
                continue;
            person.set("player", Value(person));
            return person;
        }
    }
    return {};
}

double chipsOf(const Value& player)
{
    return player["chips"].numberOr(player["level"].toNumber() * 4100);
}

int clubTierOf(const Value& player)
{
    constexpr int levels = 12; // neighbours don't collect points: they rise with their level
    return int(player["clubTier"].numberOr(1 + player["level"].toInt32() / levels));
}

Value gameOf(const Guest& guest, const Value& neighbour)
{
    const Value& id = neighbour["userId"];
    const auto isHere = [&](const Value& player) { return player["userId"] == id; };
    if (guest.slots.contest && guest.slots.contest->isHere(guest) && guest.slots.contest->hasPlayer(id))
        return guest.slots.contest->book().id;
    if (guest.slots.company && std::ranges::any_of(guest.slots.company->players().items(), isHere))
        return guest.slots.machine;
    if (guest.cards.table && guest.cards.table->hasPlayer(id))
        return guest.cards.table->rules.id;
    if (const Value table = guest.holdem.tableWith ? guest.holdem.tableWith(id) : Value(); !table.isNone())
        return table["gameSpecId"];
    return neighbour["machine"].numberOr(0);
}

Value chatLines(const Shelf& shelf, std::string_view locale)
{
    return shelf.json("people.json")["chatter"][locale.starts_with("de") ? "de" : "en"];
}

}
