#include "Bar.h"
#include "Casino.h"
#include "Gifts.h"
#include "People.h"
#include "base/Numbers.h"
#include "data/Hash.h"
#include "data/Json.h"
#include "data/Zip.h"

// Friends of the social network, and the requests that players send each other through it.
namespace house {

namespace {

// Kinds of requests.
namespace letter {
enum Kind {
    Invitation = 1,
    ChipGift,
    Wave,
    Thanks,
    SharedChips = 9,
    KeyPlea = 14,
    KeyInvitation,
    Key,
    Spin = 19,
    Drink = 21,
    Ticket,
    ChipPlea,
    TorchPlea,
    Torch
};
}

// What the invented friends answer.
constexpr struct {
    letter::Kind sent, answer;
} answers[] = {{letter::ChipGift, letter::Thanks}, {letter::SharedChips, letter::Thanks}, {letter::Wave, letter::ChipGift},
    {letter::KeyPlea, letter::Key}, {letter::Spin, letter::Thanks}, {letter::Drink, letter::Thanks},
    {letter::Ticket, letter::Thanks}, {letter::ChipPlea, letter::ChipGift}, {letter::TorchPlea, letter::Torch}};

// The data of a request. The receiver's client reads the record, and their server pays what it contains.
std::string seal(const Casino& casino, int kind, const std::string& sender, double product)
{
    Value grants = Value::list();
    auto give = [&](const char* type, int specId) {
        grants.add(Value::map({{"_t", type}, {"specId", specId}, {"quantity", 1}}));
    };
    if (kind == letter::Spin)
        give("ss", 4101);
    else if (kind == letter::Drink)
        give("dr", bar::firstDrink);
    else if (kind == letter::Ticket)
        give("te", 0);
    else if (kind == letter::Torch)
        give("rs", 12);
    const Value record = Value::map({{"type", casino.shelf().spec("ViralRequestSpec", kind)["requestType"]}, {"specId", kind},
        {"senderId", sender}, {"created_ts", casino.now()}, {"appData", product}, {"r", grants}});
    return "house." + hash::base64(Bytes(json::write(record)));
}

void post(const Casino& casino, Guest& to, int kind, const std::string& from, double product, double after)
{
    const double due = std::floor(casino.now() + after);
    const std::string id = numberText(due) + std::to_string(to.friends.letters.size() % 10) + "_" + to.networkId;
    to.friends.letters.push_back(
        Value::map({{"id", id}, {"from", from}, {"kind", kind}, {"due", due}, {"data", seal(casino, kind, from, product)},
            {"message", casino.shelf().spec("ViralRequestSpec", kind)["requestMessage"]}}));
}

// Requests from the player

// The network's dialog shows this text to the player before the request is sent.
Answer buildRequest(Turn& turn)
{
    const Fields& form = turn.request.form;
    const int id = toInt32(form.number("requestSpecId"));
    const Value& kind = turn.casino.shelf().spec("ViralRequestSpec", id);
    if (kind.isNone() || form.text("recipients").empty())
        return turn.fail("There is no such request");
    const double product = form.number("productSpecId");
    const Value receivers = form.list("recipients");
    for (const Value& receiver : receivers.items())
        turn.guest.friends.products[{receiver.toText(), id}] = product;
    const auto said = [&](const char* what) { return turn.casino.shelf().said(kind[what].text(), turn.guest.locale); };
    return Value::map(
        {{"specId", id}, {"to", receivers}, {"message", said("requestMessage")}, {"actionPrompt", said("requestDialogTitle")},
            {"data", seal(turn.casino, id, turn.guest.networkId, product)}, {"action_type", "none"}});
}

// Other guests get the request at once. Simulated friends answer after a while, one after the other.
Answer requestSent(Turn& turn)
{
    Guest& guest = turn.guest;
    const int kind = toInt32(turn.request.form.number("requestSpecId"));
    const Value& spec = turn.casino.shelf().spec("ViralRequestSpec", kind);
    if (spec.isNone())
        return turn.fail("There is no such request");
    const Value receivers = turn.request.form.list("recipients");
    constexpr double second = 1000, hour = 3600 * second; // milliseconds
    const double pause = spec["hoursBetweenSends"].numberOr(0) * hour - 2 * second; // the client's clock may be a little ahead
    double after = 15 * second;
    for (const Value& receiver : receivers.items()) {
        const std::string id = receiver.toText();
        double& last = guest.friends.requestsSent[id][kind];
        if (turn.casino.now() - last < pause) // the client doesn't offer these friends
            continue;
        last = turn.casino.now();
        guest.counters["giftsSent"] += gifts::isGift(turn.casino.shelf(), kind);
        const double product = guest.friends.products[{id, kind}];
        if (Guest* other = guestOnNetwork(turn.casino, id)) {
            if (!other->profile.ignored.contains(guest.id))
                post(turn.casino, *other, kind, guest.networkId, product, 0);
            continue;
        }
        const bool hasThanked = std::ranges::any_of(guest.friends.letters,
            [&](const Value& each) { return each["from"] == Value(id) && each["kind"] == Value(int(letter::Thanks)); });
        if (kind == letter::Invitation || kind == letter::KeyInvitation)
            guest.friends.letters.push_back(Value::map({{"aboard", id}, {"due", turn.casino.now() + after}}));
        for (const auto& [sent, answer] : answers) {
            if (sent == kind && !(answer == letter::Thanks && hasThanked)) // once for several gifts
                post(turn.casino, guest, answer, id, product, after);
        }
        after += 5 * second + guest.luck.uniform() * 10 * second;
    }
    return Value::map();
}

// Requests to the player

void welcome(Casino& casino, Guest& guest, const std::string& friendId)
{
    if (!guest.friends.aboard.insert(friendId).second)
        return;
    const Value& reward = casino.shelf().spec("FreeChipSpec", 1)["chipAmount"]["inviteReward"];
    guest.give(Value::map({{"_type", "InviteReward"}, {"networkId", friendId},
                   {"amount", reward["base"].toNumber() + guest.level() * reward["levelBonus"].toNumber()}}),
        casino.now());
    std::vector<Value> friends = simulatedFriendsOf(casino, guest);
    std::erase_if(friends, [&](const Value& each) { return each["id"] != Value(friendId); });
    earnPoints(guest, casino.shelf(), "friendInviteAccept", casino.now(), friends);
}

// A new player finds a gift and a plea of simulated friends. Later one of them sends something each day, and those whom the
// player has invited have played.
void surprise(Casino& casino, Guest& guest)
{
    constexpr double day = 20 * 3'600'000.; // milliseconds
    constexpr letter::Kind kinds[] = {letter::ChipGift, letter::Spin, letter::ChipPlea, letter::ChipGift};
    if (casino.now() - guest.friends.lastSurprise < day)
        return;
    const bool isFirst = !std::exchange(guest.friends.lastSurprise, casino.now());
    const std::vector<Value> friends = simulatedFriendsOf(casino, guest);
    const auto write = [&](letter::Kind kind) {
        const Value& sender = friends[size_t(guest.luck.whole(0, int64_t(friends.size()) - 1))];
        post(casino, guest, kind, sender["id"].toText(), 0, 0);
    };
    if (friends.empty())
        return;
    write(isFirst ? letter::ChipGift : kinds[guest.luck.whole(0, 3)]);
    if (isFirst)
        write(letter::ChipPlea);
    std::vector<Value> invited = friends;
    std::erase_if(invited, [&](const Value& each) { return !guest.friends.aboard.contains(each["id"].toText()); });
    if (!invited.empty())
        earnPoints(guest, casino.shelf(), "friendPlay", casino.now(), invited);
}

// The simulated network's client asks for new requests here. It does so before the game has told the language of a new player.
Answer letters(OpenTurn& turn)
{
    Guest* guest = guestOnNetwork(turn.casino, turn.request.form.text("person"));
    Value arrived = Value::list();
    if (guest) {
        surprise(turn.casino, *guest);
        std::erase_if(guest->friends.letters, [&](const Value& each) {
            const bool isAboard = each.has("aboard") && each["due"].toNumber() <= turn.casino.now();
            if (isAboard)
                welcome(turn.casino, *guest, each["aboard"].toText());
            return isAboard;
        });
        const std::string locale(guest->locale.empty() ? turn.request.form.text("locale") : guest->locale);
        for (Value letter : guest->friends.letters) {
            if (!letter.has("data") || letter["due"].toNumber() > turn.casino.now())
                continue;
            letter.set("message", turn.casino.shelf().said(letter["message"].text(), locale));
            arrived.add(letter);
        }
    }
    return turn.text(json::write(arrived), "application/json");
}

Answer removeLetter(OpenTurn& turn)
{
    const Fields& form = turn.request.form;
    if (Guest* guest = guestOnNetwork(turn.casino, form.text("person")))
        std::erase_if(guest->friends.letters, [&](const Value& each) { return each["id"] == Value(form.text("id")); });
    return turn.text("OK");
}

Value sender(const Turn& turn, const std::string& networkId)
{
    if (const Guest* guest = guestOnNetwork(turn.casino, networkId))
        return guest->identity();
    for (const Value& person : friendsOf(turn.casino, turn.guest)) { // these know who has come after an invitation
        if (person["id"].text() == networkId)
            return identity(person);
    }
    return {};
}

// Books the content of a request. Returns the chips in it.
int unpack(Turn& turn, const Value& content)
{
    Guest& guest = turn.guest;
    const int kind = content["specId"].toInt32();
    if (kind == letter::Key)
        guest.add("MysteryBoxKey", content["appData"].toInt32());
    for (const Value& grant : content["r"].items()) {
        if (grant["_t"] == Value("ss"))
            guest.slots.socialSpins[grant["specId"].toInt32()] += std::clamp(grant["quantity"].toInt32(), 1, 10);
        else if (grant["_t"] == Value("dr"))
            bar::serve(turn, grant["specId"].toInt32(), sender(turn, content["senderId"].toText()));
        else if (grant["_t"] == Value("te"))
            ++guest.entryTokens;
        else if (grant["_t"] == Value("rs"))
            guest.add("MapTicketSpec", 1);
    }
    if (kind != letter::ChipGift && kind != letter::Thanks && kind != letter::SharedChips)
        return 0;
    const Value& amount = turn.casino.shelf().spec("FreeChipSpec", 1)["chipAmount"]["sendFreeChips"];
    const Guest* giver = guestOnNetwork(turn.casino, content["senderId"].toText()); // was told an amount by their own level
    const int chips = toInt32(amount["base"].toNumber() + (giver ? *giver : guest).level() * amount["levelBonus"].toNumber());
    guest.chips += chips;
    return chips;
}

// The request as the server stored it, because the client could have changed its copy. Undefined if there is none.
Value contentOf(const Turn& turn, const Value& id)
{
    for (const Value& each : turn.guest.friends.letters) {
        if (each["id"] == id && each.has("data") && each["due"].toNumber() <= turn.casino.now()) {
            const std::string data = each["data"].toText();
            return json::read(hash::unbase64(data.substr(data.find('.') + 1)).text());
        }
    }
    return {};
}

Answer acceptRequests(Turn& turn)
{
    Value results = Value::list();
    const Value requests = turn.request.form.json("requests");
    for (const Value& request : requests.items()) {
        const Value content = contentOf(turn, request["id"]);
        const bool isNew = !content.isNone() && turn.guest.friends.acceptedRequests.insert(request["id"].toText()).second;
        results.add(
            Value::map({{"request", request}, {"specId", content["specId"]}, {"appData", isNew ? unpack(turn, content) : 0},
                {"result", isNew ? "SUCCESS" : "FAIL"}, {"message", isNew ? "" : "This gift was taken already"}}));
        if (isNew && gifts::isGift(turn.casino.shelf(), content["specId"].toInt32())) {
            gifts::remember(turn, sender(turn, content["senderId"].toText()));
            ++turn.guest.counters["giftsAccepted"];
        }
    }
    return Value::map({{"acceptList", results}});
}

// Friends

// When the last request of each kind was sent to this person.
Value requestsTo(const std::string& networkId, const Friends& friends)
{
    Value times = Value::map();
    if (const auto sent = friends.requestsSent.find(networkId); sent != friends.requestsSent.end()) {
        for (const auto& [kind, time] : sent->second)
            times.set(std::to_string(kind), time);
    }
    return times;
}

Value friendList(Turn& turn)
{
    Value online = Value::list(), offline = Value::list(), others = Value::list();
    const std::vector<Value> all = turn.guest.friends.areKnown ? friendsOf(turn.casino, turn.guest) : std::vector<Value>();
    for (const Value& person : all) {
        const Value& player = person["player"];
        Value summary = identity(person);
        summary.set("viralsSent", requestsTo(person["id"].toText(), turn.guest.friends));
        for (const char* known : {"level", "chips", "lastLogin"}) {
            if (player.has(known))
                summary.set(known, player[known]);
        }
        (player.isNone() ? others : player["online"].truth() ? online : offline).add(std::move(summary));
    }
    return Value::map(
        {{"onlineFriends", online}, {"offlineFriends", offline}, {"nonAppFriends", others}, {"serverTime", turn.casino.now()}});
}

Answer friends(Turn& turn)
{
    if (!turn.guest.networkId.empty() && !turn.guest.friends.areKnown)
        return turn.text("null", "application/json"); // the client then asks the network for the list and sends it to friends/set
    return friendList(turn);
}

Answer setFriends(Turn& turn)
{
    const Value list = json::read(zip::inflate(turn.request.body, 1 << 20).text());
    turn.guest.friends.areKnown = !turn.guest.networkId.empty() && list.size() > 0;
    return friendList(turn);
}

Answer onlineFriends(Turn& turn)
{
    Value online = Value::list();
    for (const Value& person : friendsOf(turn.casino, turn.guest)) {
        const Value& player = person["player"];
        if (player["online"].truth())
            online.add(
                Value::map({{"userId", player["userId"]}, {"gameSpecId", player["machine"].truth() ? player["machine"] : -1},
                    {"gameSpecClass", "com.vuviruzuvoruz.slots.data.SlotMachineSpec"}}));
    }
    return Value::map({{"onlineFriends", online}});
}

}

void serveFriends(Routes& routes)
{
    routes.post("common/getFriends", friends);
    routes.post("friends/set", setFriends);
    routes.post("common/getonlinefriends", onlineFriends);
    routes.quiet({"common/sendInGameFriendInvite", "common/blockInGameFriendInvites", "common/requestsClicked"});
    routes.post("common/buildRequest", buildRequest);
    routes.post("common/requestSent", requestSent);
    routes.post("common/acceptRequest", acceptRequests);
    routes.open("kits/social/letters", letters);
    routes.open("kits/social/remove", removeLetter);
}

}
