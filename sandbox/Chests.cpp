#include "Chests.h"
#include "Guest.h"
#include "People.h"
#include "Shelf.h"

namespace house {

namespace {

constexpr const char* suits[] = {"CLUBS", "HEARTS", "DIAMONDS", "SPADES"}; // in the order in which they come
constexpr int firstLevel = 3, numKeys = 4, spinsForKey = 15;
constexpr double betweenChests = 86'400'000, toFill = 3 * betweenChests; // milliseconds

int numGivers(const Value& chest)
{
    int count = 0;
    for (const Value& giver : chest["keyGivers"].items())
        count += !giver.isNone();
    return count;
}

}

void fillChests(Guest& guest, const Shelf& shelf, double now)
{
    const double spins = guest.counters["spins"];
    if (guest.level() < firstLevel)
        return;
    // A new one when the last is opened or lost, on another day.
    if (now - guest.lastChest >= betweenChests && guest.chests.size() < std::size(suits)) {
        const char* suit = suits[guest.chests.size()];
        Value none = Value::list();
        for (int i = 0; i < numKeys; ++i)
            none.add(Value());
        const Value chest = Value::map(
            {{"_type", "MysteryChest"}, {"suit", suit}, {"expireTime", now + toFill}, {"keyGivers", none}, {"since", spins}});
        guest.lastChest = now;
        guest.chests[suit] = chest;
        guest.add("MysteryBox2Key", 5); // for a friend's chest
        guest.tell(Value::map({{"_type", "MysteryChestGranted"}, {"chest", chest}}));
    }
    for (auto& [suit, chest] : guest.chests) {
        const int given = numGivers(chest);
        if (given >= numKeys || chest["expireTime"].toNumber() < now
            || spins - chest["since"].toNumber() < (given + 1) * spinsForKey)
            continue;
        Value givers = Value::list();
        const Value people = shelf.json("people.json");
        for (int i = 0; i < numKeys; ++i)
            givers.add(i < given ? chest["keyGivers"][size_t(i)]
                    : i == given ? identity(people["people"][size_t(i + 1)])
                                 : Value());
        chest.set("keyGivers", givers);
        if (given + 1 == numKeys)
            guest.give(Value::map({{"_type", "com.vuviruzuvoruz.social.data.MysteryBoxPendingReward"}, {"suit", suit},
                           {"rewards",
                               Value::list({Value::map({{"_type", "com.vuviruzuvoruz.slots.ChipsGrant"}, {"amount", 20000}})})}}),
                now);
    }
}

}
