#include "Bar.h"
#include "Casino.h"
#include "base/Numbers.h"
#include "data/Json.h"

// The inbox: rewards that wait for the player.
namespace house {

namespace {

// Books the content of a reward. Returns the amounts by kind.
Value payOut(Turn& turn, const Value& reward)
{
    Guest& guest = turn.guest;
    double chips = 0, xp = reward["xp"].numberOr(0), torches = 0;
    auto add = [&](const Value& grant) {
        const std::string_view type = grant["_type"].text();
        if (type.ends_with("ZoltsGrant") || type.ends_with("GrantZoltsReward"))
            guest.zolts += grant["amount"].numberOr(0);
        else if (type.ends_with("GrantVictoryTokensReward"))
            guest.victoryTokens += grant["amount"].numberOr(0);
        else if (type.ends_with("InventoryGrant"))
            torches += grant["quantity"].numberOr(1);
        else if (type.ends_with("DrinkGrant"))
            bar::serve(turn, grant["specId"].toInt32(), reward["sender"]);
        else if (type.ends_with("SocialSpinGrant"))
            guest.slots.socialSpins[grant["specId"].toInt32()] += std::max(1, grant["quantity"].toInt32());
        else if (type.ends_with("TournamentEntryGrant") || type.ends_with("TournamentEntryReward"))
            guest.entryTokens += grant["quantity"].numberOr(grant["amount"].numberOr(1));
        else
            chips += grant["amount"].numberOr(0);
        xp += grant["xp"].numberOr(0);
    };
    for (const Value& grant : (reward.has("gift") ? reward["gift"] : reward)["rewards"].items())
        add(grant);
    add(reward["grantable"]); // of a link
    const int set = reward[reward.has("rewardSpecId") ? "rewardSpecId" : "specId"].toInt32();
    for (const Value& grant : turn.casino.shelf().spec("RewardSetSpec", set)["rewards"].items())
        add(grant);
    const std::string_view letter = reward["_type"].text();
    guest.entryTokens += letter.ends_with("TournamentTokenPendingReward");
    guest.holdem.entries += letter.ends_with("SNGEntryPendingReward");
    guest.counters["giftsAccepted"] += letter.ends_with("SocialGiftPendingReward");
    chips += reward["amount"].numberOr(0) + reward["chips"].numberOr(0) + reward["rewardAmount"].numberOr(0);

    if (reward.has("wedgeIndex"))
        chips += prizeOf(reward, turn.casino.shelf());

    if (const auto chest = guest.chests.own.find(reward["suit"].toText()); chest != guest.chests.own.end())
        chest->second.set("claimedRewards", reward["rewards"]);

    const int points = reward["points"].toInt32(); // of the players club
    guest.club.add(points, turn.casino.shelf());
    guest.chips += chips;
    guest.learn(xp, turn.casino.now());
    if (torches)
        guest.add("MapTicketSpec", 1, int(torches));
    Value grants = Value::map();
    for (const auto& [kind, amount] :
        {std::pair{"chips", chips}, {"xp", xp}, {"inventory", torches}, {"vipPoints", double(points)}}) {
        if (amount)
            grants.set(kind, amount);
    }
    return grants;
}

Answer acceptRewards(Turn& turn)
{
    Value results = Value::list();
    const Value claims = turn.request.form.json("pendindRewardClaims");
    for (const Value& claim : claims.items()) {
        const Value reward = turn.guest.takeReward(claim["rewardType"].text(), claim["created"].toNumber(), turn.casino.now());
        const bool isThere = !reward.isNone();
        results.add(Value::map({{"reward", reward}, {"result", isThere ? "SUCCESS" : "FAIL"},
            {"grants", isThere ? payOut(turn, reward) : Value::map()}}));
    }
    return turn.text(json::write(results), "application/json");
}

Answer rejectRewards(Turn& turn)
{
    const Value rewards = turn.request.form.json("pendingRewards");
    for (const Value& reward : rewards.items())
        turn.guest.takeReward(reward["rewardType"].text(), reward["created"].toNumber(), turn.casino.now());
    return Value::map();
}

}

void serveInbox(Routes& routes)
{
    routes.post("common/acceptReward", acceptRewards);
    routes.post("common/rejectReward", rejectRewards);
}

}
