#include "Gifts.h"
#include "Casino.h"
#include "People.h"
#include "Talk.h"
#include "base/Numbers.h"
#include "guest/Chests.h"
#include "slots/SlotPlayer.h"

// Gifts, messages, and rewards of links in other players' posts.
namespace house {

namespace {

constexpr size_t longestLetter = 2000; // bytes
constexpr int mostUnread = 30; // messages from the same player

Value balance(const Turn& turn, std::string_view currency)
{
    return Value::map({{"currency", currency}, {"newBalance", *turn.guest.purse(currency)}});
}

std::string wording(const Turn& turn, const char* field = "customMessage")
{
    return turn.request.form.text(field, longestLetter);
}

// Any other address could lead the player's friends elsewhere.
std::string uploadedPicture(const Turn& turn)
{
    const std::string path(turn.request.form.text("customImage"));
    return turn.casino.pictures.contains(path) ? path : "";
}

// Asked before the player pays.
bool takesGifts(const Turn& turn, std::string_view receiver)
{
    const Guest* guest = guestMeant(turn.casino, receiver);
    return guest ? !guest->profile.ignored.contains(turn.guest.id) : !neighbour(turn.casino.shelf(), receiver).isNone();
}

// A drink chosen by the player. A neighbour at the same slot machine gets it at once.
Answer sendDrink(Turn& turn, std::string_view receiver)
{
    const Value& drink = turn.casino.shelf().spec("DrinkSpec", turn.request.form.number("specId"));
    const std::string currency = drink["preferredCurrency"].textOr("CHIPS");
    if (!takesGifts(turn, receiver))
        return turn.fail("{UI.refused_gifts}");
    if (const auto refusal = pay(turn, drink, currency))
        return *refusal;
    SlotPlayer& player = turn.guest.slots;
    if (player.company)
        player.company->playOn(turn.casino.now(), player.revision);
    const bool isServed
        = player.company && player.company->treat(receiver, drink, turn.guest.identity(), turn.casino.now(), player.revision);
    gifts::give(turn, receiver,
        {.reward = Value::map({{"_type", "com.vuviruzuvoruz.rnx.drinks.DrinkGrant"}, {"specId", drink["id"]}}),
            .message = wording(turn),
            .isServed = isServed});
    return balance(turn, currency);
}

// Gives the offered reward to the friends in "acceptedIds", without that field to all, but to nobody who has blocked the giver.
Answer passOn(Turn& turn, const Value& offer)
{
    std::vector<std::string> receivers;
    const Value accepted = turn.request.form.list("acceptedIds");
    for (const Value& each : offer["recipients"].items()) {
        const Value& id = each["userId"];
        const bool isMeant = !turn.request.form.has("acceptedIds")
            || std::ranges::find(accepted.items(), id, [](const Value& one) { return Value(one.toText()); })
                != accepted.items().end();
        if (isMeant && takesGifts(turn, id.toText()))
            receivers.push_back(id.toText());
    }
    const Value& terms = turn.casino.shelf().spec("GiftingOfferSpec", offer["specId"].toNumber());
    const Value& reward = offer["rewards"][0];
    Value answer = Value::map();
    if (terms["paidOffer"].truth() && !receivers.empty()) {
        const Value& drink = turn.casino.shelf().spec("DrinkSpec", reward["specId"].toNumber());
        const std::string currency = drink["preferredCurrency"].textOr("CHIPS");
        const double* purse = turn.guest.purse(currency);
        const double share = terms["purchaseDiscount"].numberOr(1);
        const double each = std::trunc(std::trunc(drink["purchaseOptions"][currency].numberOr(0)) * share);
        if (!purse || *purse < each * double(receivers.size()))
            return turn.fail("{UI.refused_price}");
        for (size_t i = 0; i < receivers.size(); ++i)
            pay(turn, drink, currency, share);
        answer = balance(turn, currency);
    }
    for (const std::string& receiver : receivers)
        gifts::give(turn, receiver,
            {.reward = reward, .message = wording(turn), .spec = offer["specId"].toInt32(), .picture = uploadedPicture(turn)});
    return answer;
}

Answer sendGift(Turn& turn)
{
    const Fields& form = turn.request.form;
    const std::string_view type = form.text("giftType");
    std::string receiver(form.text("recipientId"));
    if (const int id = toInt32(form.number("giftOfferId", 0))) {
        const auto found = turn.guest.gifts.offers.find(id);
        if (found == turn.guest.gifts.offers.end())
            return turn.fail("{UI.refused_over}");
        const Value offer = found->second;
        const bool isPlea = offer.has("gifter");
        if (isPlea)
            receiver = offer["gifter"]["userId"].toText();
        Answer answer = Value::map();
        if (!isPlea)
            answer = passOn(turn, offer);
        else if (type == "DRINK")
            answer = sendDrink(turn, receiver);
        else
            gifts::give(
                turn, receiver, {.reward = offer["rewards"][0], .message = wording(turn), .spec = offer["specId"].toInt32()});
        if (const Value* keys = std::get_if<Value>(&answer); !keys || (*keys)["status"] != Value("FAIL"))
            turn.guest.gifts.offers.erase(id);
        return answer;
    }
    return type == "DRINK" ? sendDrink(turn, receiver) : turn.fail("This can't be given");
}

Answer buyPackage(Turn& turn)
{
    const Value& package = turn.casino.shelf().spec("CurrencyExchangePackageSpec", turn.request.form.number("packageId"));
    const std::string receiver(turn.request.form.text("recipientId")), currency = package["preferredCurrency"].textOr("CHIPS");
    if (!takesGifts(turn, receiver))
        return turn.fail("{UI.refused_gifts}");
    if (const auto refusal = pay(turn, package, currency))
        return *refusal;
    const bool isZolts = package["resultingCurrency"].textOr("CHIPS") != "CHIPS";
    gifts::give(turn, receiver,
        {.reward = Value::map({{"_type", isZolts ? "com.vuviruzuvoruz.slots.ZoltsGrant" : "com.vuviruzuvoruz.slots.ChipsGrant"},
             {"amount", package["resultingAmount"]}}),
            .message = wording(turn)});
    return Value::map();
}

Answer directMessage(Turn& turn)
{
    const std::string receiver(turn.request.form.text("kesId")), text = wording(turn, "message");
    if (Guest* guest = guestMeant(turn.casino, receiver)) {
        if (guest->numUnread(turn.guest.id) >= mostUnread)
            return turn.fail("{UI.refused_now}");
        if (!guest->profile.ignored.contains(turn.guest.id))
            guest->tell(Value::map({{"_type", "DirectMessage"}, {"sender", turn.guest.identity()}, {"message", text}}));
        return Value::map();
    }
    const Value person = neighbour(turn.casino.shelf(), receiver);
    if (person.isNone() || text.empty())
        return turn.fail("Nobody has read this");
    const double untilReply = person["player"]["online"].flagOr(true) ? 7000 : 900'000; // milliseconds
    const double now = turn.casino.now();
    const std::string reply = Talk(turn.casino.shelf(), turn.guest.locale, now, false).replyTo(text, identity(person));
    if (!reply.empty() && !turn.guest.profile.ignored.contains(receiver))
        turn.guest.inbox.coming.push_back(Value::map({{"time", now + untilReply},
            {"event", Value::map({{"_type", "DirectMessage"}, {"sender", identity(person)}, {"message", reply}})}}));
    return Value::map();
}

Answer ignoreUser(Turn& turn)
{
    const std::string other(turn.request.form.text("kesId"));
    if (turn.request.form.text("ignore") == "true")
        turn.guest.profile.ignored.insert(other);
    else
        turn.guest.profile.ignored.erase(other);
    return Value::map();
}

// A link in another player's post: "async/feed/13?code=1002" has the kind of the post and the player's id. A guest is rewarded
// once for each kind and player.
Answer claimLink(Turn& turn)
{
    constexpr double chips = 2000;
    const std::string& path = turn.request.path;
    const std::string code(turn.request.query.text("code"));
    constexpr int wantsChips = 13, wantsKeys = 400; // these kinds also bring the teller what was asked for
    const int kind = std::atoi(path.c_str() + path.rfind('/') + 1);
    Guest* teller = turn.casino.guest(code);
    const bool isTold = teller && teller != &turn.guest && teller->friends.feedsSent.contains(kind);
    const bool isNew = isTold && turn.guest.seen.links.insert("async/feed/" + std::to_string(kind) + "?" + code).second;
    if (isNew)
        turn.guest.chips += chips;
    if (isNew && kind == wantsChips)
        gifts::give(turn, code, {.reward = Value::map({{"_type", "com.vuviruzuvoruz.slots.ChipsGrant"}, {"amount", chips}})});
    if (isNew && kind == wantsKeys) { // a key for the first chest that lacks one
        for (const auto& [suit, chest] : teller->chests.own) {
            if (takeKey(*teller, suit, turn.guest, 0, turn.casino))
                break;
        }
    }
    auto say = [&](const char* key) { return turn.casino.shelf().text("Virals", key, turn.guest.locale); };
    return Value::map({{"congratText", say(isNew ? "ogClaimTitleCongratulations" : "ogClaimTitleSorry")},
        {"message", say(isNew ? "claim_chips" : "og_gone")}});
}

}

void serveGifts(Routes& routes)
{
    routes.post("common/social/sendGift", sendGift);
    routes.post("common/social/buyCurrencyPackage", buyPackage);
    routes.post("common/social/directMessage", directMessage);
    routes.post("common/social/ignoreUser", ignoreUser);
    routes.quiet({"common/social/sendInGameGift"}); // the store has credited it already
    routes.post("async/", claimLink);
}

}
