#include "Chests.h"
#include "../Bar.h"
#include "../Casino.h"
#include "../People.h"
#include "base/Numbers.h"
#include <algorithm>

namespace house {

namespace {

constexpr const char* suits[] = {"CLUBS", "HEARTS", "DIAMONDS", "SPADES"}; // in the order in which they come
constexpr int firstLevel = 5, numKeys = 4, spinsForKey = 15;
constexpr double betweenChests = 86'400'000, toFill = 3 * betweenChests; // milliseconds

int numGivers(const Value& chest)
{
    int count = 0;
    for (const Value& giver : chest["keyGivers"].items())
        count += !giver.isNone();
    return count;
}

// The time is up, and keys are missing.
bool isLost(const Value& chest, double now)
{
    return chest["expireTime"].toNumber() < now && numGivers(chest) < numKeys;
}

Value chips()
{
    return Value::map({{"_type", "com.vuviruzuvoruz.slots.ChipsGrant"}, {"amount", 5000}});
}

Value drink()
{
    return Value::map({{"_type", "com.vuviruzuvoruz.rnx.drinks.DrinkGrant"}, {"specId", bar::firstDrink}});
}

// Uses the next free keyhole if this one is taken. The last key brings the rewards.
void turnKey(Guest& owner, const std::string& suit, const Value& giver, size_t keyhole, Casino& casino)
{
    Value& chest = owner.chests.own[suit];
    while (!chest["keyGivers"][keyhole %= numKeys].isNone())
        ++keyhole;
    Value givers = Value::list();
    for (size_t i = 0; i < numKeys; ++i)
        givers.add(i == keyhole ? giver : chest["keyGivers"][i]);
    chest.set("keyGivers", givers);
    chest.set("giftBackRewards", Value::list({drink()}));
    if (numGivers(chest) < numKeys)
        return;
    owner.give(Value::map({{"_type", "com.vuviruzuvoruz.social.data.MysteryBoxPendingReward"}, {"suit", suit},
                   {"rewards", Value::list({chips()})}}),
        casino.now());
    for (const Value& each : givers.items()) {
        if (Guest* guest = casino.guest(each["userId"].text()))
            guest->give(thanksForKey(owner.identity()), casino.now());
    }
}

// The suit for the next chest: an unused one, else that of the oldest chest that is opened or expired. Null if all are in use, or
// if there was no spin since the last one came and it is still empty: who plays cards has no use for another.
const char* placeForNext(const Guest& guest, double now)
{
    const Value spins = guest.counters.of("spins");
    if (std::ranges::any_of(
            guest.chests.own, [&](const auto& each) { return !numGivers(each.second) && each.second["since"] == spins; }))
        return nullptr;
    const char* place = nullptr;
    double oldest = 0;
    for (const char* suit : suits) {
        const auto found = guest.chests.own.find(suit);
        if (found == guest.chests.own.end())
            return suit;
        const Value& chest = found->second;
        const double end = chest["expireTime"].toNumber();
        if ((isLost(chest, now) || chest.has("claimedRewards")) && (!place || end < oldest)) {
            place = suit;
            oldest = end;
        }
    }
    return place;
}

// The tide that has brought a neighbour's chests, and takes them again. Not all neighbours have it on the same day.
double tideOf(const Value& neighbour, double now)
{
    return std::floor(now / toFill + neighbour["userId"].toNumber() / 7);
}

// A key in a neighbour's chest is remembered as this and its keyhole.
std::string markOf(const Value& neighbour, std::string_view suit, double now)
{
    return neighbour["userId"].toText() + std::string(suit) + " " + numberText(tideOf(neighbour, now)) + " ";
}

// The keyhole of a neighbour's chest in which the guest's key is; 0: in none.
size_t keyholeOf(const Guest& guest, const std::string& mark)
{
    const auto filled = guest.chests.filled.lower_bound(mark);
    return filled == guest.chests.filled.end() || !filled->starts_with(mark) ? 0 : size_t(filled->back() - '0');
}

}

Value chestsOf(const Value& neighbour, const Guest& guest, Casino& casino)
{
    constexpr const char* suits[] = {"SPADES", "DIAMONDS"};
    const double now = casino.now(), end = (tideOf(neighbour, now) + 1 - neighbour["userId"].toNumber() / 7) * toFill;
    std::vector<Value> friends = simulatedFriendsOf(casino, guest);
    std::erase_if(friends, [&](const Value& each) { return each["player"]["userId"] == neighbour["userId"]; });
    Value chests = Value::map();
    for (int i = 0; i < neighbour["chests"].toInt32() && i < int(std::size(suits)); ++i) {
        const size_t keyhole = keyholeOf(guest, markOf(neighbour, suits[i], now));
        const Value name = neighbour["userId"].toText() + suits[i];
        const bool isOpen
            = keyhole && std::ranges::none_of(guest.inbox.coming, [&](const Value& thanks) { return thanks["chest"] == name; });
        Value givers = Value::list();
        for (size_t at = 0; at < numKeys; ++at)
            givers.add(at && at == keyhole                    ? guest.identity()
                    : (at == 0 || isOpen) && !friends.empty() ? identity(friends[at % friends.size()])
                                                              : Value());
        Value chest = Value::map({{"suit", suits[i]}, {"expireTime", end}, {"keyGivers", givers}});
        if (isOpen) {
            chest.set("claimedRewards", Value::list({chips()}));
            chest.set("giftBackRewards", Value::list({drink()}));
        }
        chests.set(suits[i], std::move(chest));
    }
    return chests;
}

int numUnopened(const Value& player, const Guest& guest, Casino& casino)
{
    const auto isUnopened
        = [now = casino.now()](const Value& chest) { return !chest.has("claimedRewards") && !isLost(chest, now); };
    if (const Guest* other = casino.guest(player["userId"].text()))
        return int(std::ranges::count_if(other->chests.own, [&](const auto& each) { return isUnopened(each.second); }));
    const Value chests = chestsOf(player, guest, casino);
    return int(std::ranges::count_if(chests.entries(), [&](const auto& each) { return isUnopened(each.value); }));
}

bool fillChestOf(const Value& neighbour, const std::string& suit, Guest& guest, size_t keyhole, Casino& casino)
{
    const std::string mark = markOf(neighbour, suit, casino.now());
    if (!chestsOf(neighbour, guest, casino).has(suit) || keyholeOf(guest, mark))
        return false;
    std::erase_if(guest.chests.filled, // chests that the tide has taken
        [chest = neighbour["userId"].toText() + suit](const std::string& each) { return each.starts_with(chest); });
    return guest.chests.filled.insert(mark + std::to_string(std::max<size_t>(keyhole, 1))).second;
}

void fillChests(Guest& guest, Casino& casino)
{
    const double now = casino.now(), spins = guest.counters["spins"];
    if (guest.level() < firstLevel || !guest.hasSlots()) // spins bring the keys
        return;
    const char* suit = now - guest.chests.last >= betweenChests ? placeForNext(guest, now) : nullptr;
    if (suit) {
        Value none = Value::list();
        for (int i = 0; i < numKeys; ++i)
            none.add(Value());
        const Value chest = Value::map(
            {{"_type", "MysteryChest"}, {"suit", suit}, {"expireTime", now + toFill}, {"keyGivers", none}, {"since", spins}});
        guest.chests.last = now;
        guest.chests.own[suit] = chest;
        guest.add("MysteryBox2Key", 5); // to help open a friend's chest
        guest.tell(Value::map({{"_type", "MysteryChestGranted"}, {"chest", chest}}));
    }
    for (auto& [place, chest] : guest.chests.own) {
        const int given = numGivers(chest);
        if (given >= numKeys || chest["expireTime"].toNumber() < now
            || spins - chest["since"].toNumber() < (given + 1) * spinsForKey)
            continue;
        if (const std::vector<Value> friends = simulatedFriendsOf(casino, guest); !friends.empty())
            turnKey(guest, place, identity(friends[size_t(given) % friends.size()]), size_t(given), casino);
    }
}

bool takeKey(Guest& owner, const std::string& suit, const Guest& giver, size_t keyhole, Casino& casino)
{
    const auto found = owner.chests.own.find(suit);
    if (found == owner.chests.own.end() || found->second["expireTime"].toNumber() < casino.now()
        || numGivers(found->second) >= numKeys || std::ranges::any_of(found->second["keyGivers"].items(), [&](const Value& each) {
               return each["userId"] == Value(giver.id);
           }))
        return false;
    turnKey(owner, suit, giver.identity(), keyhole, casino);
    return true;
}

Value thanksForKey(const Value& owner)
{
    return Value::map({{"_type", "com.vuviruzuvoruz.common.MysteryBoxKeyGiverPendingReward"}, {"chestOwner", owner},
        {"sender", owner}, {"rewards", Value::list({drink()})}});
}

}
