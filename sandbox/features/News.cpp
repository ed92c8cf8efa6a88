#include "Casino.h"
#include "base/Error.h"
#include "base/Numbers.h"

// The messages of the day, and gifts for players who open the game through a link.
namespace house {

namespace {

Value grant(const char* kind, Value more)
{
    more.set("_type", kind);
    return more;
}

// The gift that the last word of the link's target names; undefined: the link has no gift. Such links come by e-mail, and the
// players club multiplies the chips in them.
Value giftOf(std::string_view target, double share = 1)
{
    const std::string_view gift = target.substr(target.rfind('/') + 1);
    if (gift == "chips")
        return grant("com.vuviruzuvoruz.slots.ChipsGrant", Value::map({{"amount", std::floor(5000 * share)}}));
    if (gift == "spins")
        return grant("com.vuviruzuvoruz.slots.SocialSpinGrant", Value::map({{"specId", 4101}, {"spins", 3}, {"quantity", 3}}));
    if (gift == "tickets")
        return grant("com.vuviruzuvoruz.slots.TournamentEntryGrant", Value::map({{"amount", 2}}));
    return {};
}

// The link comes from outside and may be invalid.
Value readLink(const Fields& form)
{
    try {
        return form.json("appLink");
    } catch (const DataError&) {
        return {};
    }
}

// Signatures aren't checked here. A guest gets each gift once.
Answer followLink(Turn& turn)
{
    const Value link = readLink(turn.request.form);
    const std::string target = link["target_url"].textOr(""), word = target.substr(target.rfind('/') + 1);
    const auto isWaiting = [&](const Value& reward) { return reward["appLinkData"]["target_url"] == Value(target); };
    if (std::ranges::any_of(turn.guest.inbox.rewards, isWaiting)) // the guest has closed it before taking it
        return Value::map();
    if (target.empty() || (!giftOf(target).isNone() && !turn.guest.seen.links.insert(word).second))
        return turn.fail("{UI.refused_over}");
    Value reward = Value::map({{"_type", "AppLinkPendingReward"}, {"created", turn.casino.now()}, {"appLinkData", link}});
    const double share = turn.casino.shelf().spec("VIPSpec", turn.guest.club.tier)["rewards"]["dailyEmail"].numberOr(1);
    if (Value gift = giftOf(target, share); !gift.isNone())
        reward.set("grantable", std::move(gift));
    turn.guest.inbox.rewards.push_back(std::move(reward));
    return Value::map();
}

Answer viewedMessages(Turn& turn)
{
    const Value seen = turn.request.form.list("motdList");
    for (const Value& id : seen.items())
        turn.guest.seen.messages.insert(id.toInt32());
    return Value::map();
}

}

void serveNews(Routes& routes)
{
    routes.post("common/appLink", followLink);
    routes.post("common/viewedMOTDs", viewedMessages);
}

}
