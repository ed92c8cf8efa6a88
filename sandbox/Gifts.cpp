#include "Gifts.h"
#include "Bar.h"
#include "Casino.h"
#include "People.h"
#include "base/Numbers.h"

namespace house::gifts {

namespace {

constexpr const char *socialGift = "com.vuviruzuvoruz.social.SocialGiftPendingReward",
                     *chipsGrant = "com.vuviruzuvoruz.slots.ChipsGrant";

// Removes identities from the gifts and collects them in `relationships`, as the client expects.
Value remembering(const Value& gifts, Value& relationships, const char* other)
{
    Value list = Value::list();
    for (Value gift : gifts.items()) {
        relationships.set(gift[other].toText(), Value::map({{"identity", gift["identity"]}}));
        gift.set("identity", Value());
        list.add(std::move(gift));
    }
    return list;
}

Value listed(const std::vector<Value>& gifts)
{
    Value list = Value::list();
    for (const Value& gift : gifts)
        list.add(gift);
    return list;
}

// A gift without a name: the logs don't tell what it was.
Value plainGift(const char* side, const Value& who, double time)
{
    return Value::map({{"rewards", Value::list({Value::map({{"_type", chipsGrant}})})}, {"timestamp", time},
        {side, who["userId"]}, {"identity", who}});
}

// With the last gift that each friend has got through the social network.
std::vector<Value> givenBy(Casino& casino, const Guest& guest)
{
    std::vector<Value> gifts = guest.gifts.sent;
    for (const Value& person : friendsOf(casino, guest)) {
        const auto requests = guest.friends.requestsSent.find(person["id"].toText());
        if (requests == guest.friends.requestsSent.end())
            continue;
        double last = 0;
        for (const auto& [kind, time] : requests->second) {
            if (isGift(casino.shelf(), kind))
                last = std::max(last, time);
        }
        if (last > 0)
            gifts.push_back(plainGift("receiver", identity(person), last));
    }
    return gifts;
}

// Neighbours keep no log of their own. Theirs has what they have given to the guest who looks at it, or got from that guest.
std::vector<Value> shared(Casino& casino, const Guest& guest, std::string_view neighbour, bool isGiver)
{
    const char *theirs = isGiver ? "sender" : "receiver", *own = isGiver ? "receiver" : "sender";
    std::vector<Value> gifts = isGiver ? guest.gifts.received : givenBy(casino, guest);
    std::erase_if(gifts, [&](const Value& gift) { return gift[theirs] != Value(neighbour); });
    for (Value& gift : gifts) {
        gift.set(own, guest.id);
        gift.set("identity", guest.identity());
    }
    return gifts;
}

}

bool give(Turn& turn, std::string_view receiver, const Gift& gift)
{
    Value sent = Value::map({{"rewards", Value::list({gift.reward})}, {"customMessage", gift.message}, {"specId", gift.spec},
        {"from", turn.guest.id}, {"to", receiver}});
    if (!gift.picture.empty())
        sent.set("customImage", gift.picture);
    Value identity;
    if (Guest* guest = guestMeant(turn.casino, receiver)) {
        identity = guest->identity();
        if (!gift.isServed && !guest->profile.ignored.contains(turn.guest.id))
            guest->give(
                Value::map({{"_type", socialGift}, {"sender", turn.guest.identity()}, {"gift", sent}}), turn.casino.now());
    } else {
        const Value person = neighbour(turn.casino.shelf(), receiver);
        if (person.isNone())
            return false;
        identity = house::identity(person);
        if (!gift.isServed)
            thank(turn, identity, person["player"]["online"].flagOr(true) ? 8 : 900);
    }
    sent.set("timestamp", turn.casino.now());
    sent.set("receiver", receiver);
    sent.set("identity", identity);
    GiftBook::remember(std::move(sent), turn.guest.gifts.sent);
    ++turn.guest.counters["giftsSent"];
    return true;
}

bool isGift(const Shelf& shelf, int request)
{
    const Value& type = shelf.spec("ViralRequestSpec", request)["requestType"];
    return type.text().starts_with("send") || type == Value("giftBack");
}

void remember(const Turn& turn, const Value& giver)
{
    std::vector<Value>& gifts = turn.guest.gifts.received;
    std::erase_if(gifts, [&](const Value& gift) { return gift["sender"] == giver["userId"] && !gift.has("specId"); });
    gifts.push_back(plainGift("sender", giver, turn.casino.now()));
}

void thank(Turn& turn, const Value& friendly, double after)
{
    constexpr double second = 1000, between = 30;
    Guest& guest = turn.guest;
    if (guest.profile.ignored.contains(friendly["userId"].toText()))
        return;
    const Value words = chatLines(turn.casino.shelf(), guest.locale)["thanks"];
    size_t word = size_t(guest.luck.whole(0, int64_t(words.size()) - 1));
    for (const Value& other : guest.inbox.coming) { // several friends don't speak at once, and each has their own words
        if (other["event"]["_type"] != Value("DirectMessage"))
            continue;
        after += between;
        if (other["event"]["message"] == words[word])
            word = (word + 1) % words.size();
    }
    const double then = turn.casino.now() + after * second;
    guest.inbox.coming.push_back(Value::map(
        {{"time", then}, {"event", Value::map({{"_type", "DirectMessage"}, {"sender", friendly}, {"message", words[word]}})}}));
    if (guest.luck.uniform() < 0.5)
        return;
    const double chips = 50 * double(guest.luck.whole(4, 20));
    guest.inbox.coming.push_back(Value::map({{"time", then + 40 * second},
        {"reward",
            Value::map({{"_type", socialGift}, {"sender", friendly},
                {"gift",
                    Value::map({{"specId", 1},
                        {"rewards", Value::list({Value::map({{"_type", chipsGrant}, {"amount", chips}})})}})}})}}));
}

Value offer(Turn& turn, int spec, Value reward)
{
    constexpr int firstOfHouse = 1000; // ids below are used by planned news
    Value recipients = Value::list();
    std::vector<Value> friends = friendsOf(turn.casino, turn.guest);
    const auto isHere
        = [](const Value& person) { return person["player"]["isGuest"].truth() && person["player"]["online"].truth(); };
    std::ranges::stable_partition(friends, isHere); // who really plays now comes first
    for (Value& person : friends) {
        if (isHere(person) && !person.has("picture")) // the client leaves out players without one
            person.set("picture", "images/GenericProfile.webp");
        if (!person["player"].isNone() && person.has("picture") && recipients.size() < 4)
            recipients.add(identity(person));
    }
    const int id = firstOfHouse + ++turn.guest.gifts.numOffers;
    // The client doesn't tell when a player declines one.
    std::erase_if(turn.guest.gifts.offers,
        [&](const auto& each) { return each.first > firstOfHouse && each.first <= id - int(GiftBook::remembered); });
    return turn.guest.gifts.offers[id]
        = Value::map({{"id", id}, {"specId", spec}, {"rewards", Value::list({std::move(reward)})}, {"recipients", recipients}});
}

Value offerAfterWin(Turn& turn)
{
    constexpr int terms = 42;
    return offer(turn, terms, Value::map({{"_type", "com.vuviruzuvoruz.rnx.drinks.DrinkGrant"}, {"specId", bar::firstDrink}}));
}

Value offerAtMachine(Turn& turn)
{
    constexpr int freeSpins = 40, round = 41;
    const SlotPlayer& player = turn.guest.slots;
    const auto series = player.freeSpins.find(player.machine);
    if (series != player.freeSpins.end() && series->second.spins > 0)
        return Value::map(); // the guest has come to play these
    const double spins = turn.guest.counters["spins"];
    if (std::exchange(turn.guest.counters["spinsAtVisit"], spins) == spins)
        return Value::map(); // the guest only looks around
    const int visit = int(++turn.guest.counters["visits"]) % 20;
    if (visit == 5)
        return Value::map({{"giftOffer",
            offer(turn, freeSpins,
                Value::map({{"_type", "com.vuviruzuvoruz.slots.SocialSpinGrant"}, {"specId", turn.guest.slots.machine},
                    {"quantity", 1}, {"spins", 1}}))}});
    if (visit == 15)
        return Value::map({{"buyOffer",
            offer(
                turn, round, Value::map({{"_type", "com.vuviruzuvoruz.rnx.drinks.DrinkGrant"}, {"specId", bar::firstDrink}}))}});
    return Value::map();
}

Value log(const Turn& turn, std::string_view player)
{
    Value relationships = Value::map();
    const Guest* guest = turn.casino.guest(player);
    const auto told = [&](const std::vector<Value>& gifts, const char* other) {
        return turn.casino.shelf().told(remembering(listed(gifts), relationships, other), turn.guest.locale);
    };
    const Value sent = told(guest ? givenBy(turn.casino, *guest) : shared(turn.casino, turn.guest, player, true), "receiver"),
                received = told(guest ? guest->gifts.received : shared(turn.casino, turn.guest, player, false), "sender");
    return Value::map({{"recentGiftsSent", sent}, {"recentGiftsReceived", received}, {"relationships", relationships}});
}

}
