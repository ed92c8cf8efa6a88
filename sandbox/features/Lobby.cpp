#include "Casino.h"
#include "Limits.h"
#include "People.h"
#include "base/Error.h"
#include "base/Numbers.h"
#include "guest/Chests.h"
#include "guest/Collections.h"
#include <algorithm>

namespace house {

namespace {

// Neighbours on the map: lists of players by machine and point.
Answer mapPopulation(Turn& turn)
{
    std::map<std::string, std::map<std::string, Value>> places;
    for (const Value& person : friendsOf(turn.casino, turn.guest)) {
        if (const Value& player = person["player"]; player["machine"].truth())
            places[player["machine"].toText()][player["point"].toText()].add(identity(person));
    }
    Value players = Value::map();
    for (auto& [machine, points] : places) {
        Value row = Value::map();
        for (auto& [point, standing] : points)
            row.set(point, std::move(standing));
        players.set(machine, std::move(row));
    }
    return Value::map({{"mapSpecId", turn.request.form.number("mapSpecId")}, {"players", players}});
}

// The players in the panel of players online: friends and strangers.
Answer folks(Turn& turn)
{
    Value online = Value::list(), offline = Value::list(), others = Value::list();
    const Value known = turn.casino.shelf().json("people.json");
    auto member = [&](Value identity, const Value& player) {
        identity.set("level", player["level"]);
        identity.set("gameSpecId", gameOf(turn.guest, player));
        identity.set("unopenedMysteryChests", numUnopened(player, turn.guest, turn.casino));
        return identity;
    };
    for (const Value& person : friendsOf(turn.casino, turn.guest)) {
        if (const Value& player = person["player"]; !player.isNone())
            (player["online"].truth() ? online : offline).add(member(identity(person), player));
    }
    for (const Guest& each : turn.casino.guests()) {
        if (&each != &turn.guest && each.networkId.empty() && each.isHere(turn.casino.now())) // else they are among the friends
            others.add(member(each.identity(), personOf(each)["player"]));
    }
    for (const Value& person : known["others"].items()) {
        const Value stranger = strangerAt(person, turn.casino.now());
        others.add(member(identity(stranger), stranger["player"]));
    }
    return Value::map({{"onlineFriends", online}, {"offlineFriends", offline}, {"onlineInGameFriends", Value::list()},
        {"offlineInGameFriends", Value::list()}, {"concurrents", others}});
}

Value player(const Turn& turn)
{
    return Value::map({{"player", turn.guest.record()}});
}

Answer saveSettings(Turn& turn)
{
    Value settings = turn.request.form.json("settings");
    if (settings.kind() != Value::Kind::Map)
        throw DataError("these are no settings");
    settings.set("rg", acceptLimits(turn, settings["rg"]));
    turn.guest.settings = std::move(settings);
    return player(turn);
}

Answer claimFreeChips(Turn& turn)
{
    constexpr double clocksDiffer = 2000; // the client's clock may be a little ahead
    const bool asPending = turn.request.form.text("asPending") == "true";
    if (timeToFreeChips(turn.guest, turn.casino.shelf(), turn.casino.now()) > clocksDiffer)
        return turn.fail("{UI.refused_soon}");
    // If the last ones still wait in the inbox, a sign in the lobby offers these.
    if (asPending && std::ranges::any_of(turn.guest.inbox.rewards, [](const Value& reward) {
            return reward["_type"].text().ends_with("FreeChipDripPendingReward");
        }))
        return turn.unchanged();
    takeFreeChips(turn.guest, turn.casino.shelf(), turn.casino.now(), asPending);
    return player(turn);
}

// Changes torches that the map doesn't need into chips.
Answer redeemInventory(Turn& turn)
{
    constexpr double chipsForTorch = 1000;
    const Fields& form = turn.request.form;
    const int id = toInt32(form.number("specId")), count = toInt32(form.number("count"));
    if (form.text("inventory") != "MapTicketSpec" || count <= 0
        || turn.guest.count("MapTicketSpec", id) - count < std::max(0, toInt32(form.number("minInvent"))))
        return turn.fail("{UI.refused_now}");
    turn.guest.add("MapTicketSpec", id, -count);
    turn.guest.chips += count * chipsForTorch;
    return player(turn);
}

Answer buyInventory(Turn& turn)
{
    const Fields& form = turn.request.form;
    const std::string_view type = form.text("inventory"), currency = form.text("currencyType");
    const int id = toInt32(form.number("specId"));
    const double price = turn.casino.shelf().spec(type, id)["purchaseOptions"][currency].numberOr(0);
    double* purse = turn.guest.purse(currency);
    if (!purse || price <= 0 || *purse < price)
        return turn.fail("{UI.refused_price}");
    *purse -= price;
    turn.guest.add(type, id);
    return player(turn);
}

// The client names the price of the guest's experiment.
double unlockPrice(Casino& casino)
{
    const Value& settings = casino.shelf().spec("GameSettings", 1);
    for (const auto& [tag, price] : {std::pair{"exp.unlock_theme_price.high", "unlockThemeZoltsPriceHigh"},
             {"exp.unlock_theme_price.medium", "unlockThemeZoltsPriceMedium"}}) {
        if (std::ranges::find(casino.plan().tags(), tag) != casino.plan().tags().end())
            return settings[price].toNumber();
    }
    return settings["unlockThemeZoltsPriceLow"].toNumber();
}

Answer unlockTheme(Turn& turn)
{
    const double price = unlockPrice(turn.casino);
    const int theme = toInt32(turn.request.form.number("themeId"));
    if (theme <= 0 || turn.guest.zolts < price)
        return turn.fail("{UI.refused_price}");
    if (turn.guest.unlockedThemes.insert(theme).second)
        turn.guest.zolts -= price;
    return Value::map(
        {{"unlockedThemes", turn.guest.unlocked()}, {"unlockedSpecs", turn.guest.openSpecs()}, {"zolts", turn.guest.zolts}});
}

// A complete collection of a machine gives one piece of the map's collection, once.
Answer awardCollectible(Turn& turn)
{
    const double machine = turn.request.form.number("collectionId");
    const Value startup = turn.casino.shelf().json("startup.json");
    const Value collection = turn.casino.shelf().spec("CompleteCollectionSpec", machine)["collection"];
    const bool isComplete = collection.size() && std::ranges::all_of(collection.items(), [&](const Value& id) {
        return turn.guest.count("CollectibleSpec", id.toInt32()) > 0;
    });
    for (const Value& map : startup["slotsMapSpecs"].items()) {
        for (size_t at = 0; at < map["machineSpecIds"].size(); ++at) {
            const int prize = map["collectibleSpecIds"][at].toInt32();
            if (map["machineSpecIds"][at].toNumber() != machine || !isComplete || turn.guest.count("CollectibleSpec", prize))
                continue;
            collect(turn.guest, turn.casino.shelf(), prize, map["collectionSpecId"].toInt32(), turn.casino.now());
        }
    }
    return Value::map();
}

}

void serveLobby(Routes& routes)
{
    routes.post("common/social/getMapPopulation", mapPopulation);
    routes.post("common/social/getFolks", folks);
    routes.post("common/saveSettings", saveSettings);
    routes.post("common/claimFreeChips", claimFreeChips);
    routes.post("bj/claimBustOutChips", [](Turn& turn) {
        return takeHelp(turn.guest, turn.casino.shelf(), turn.casino.now()) ? player(turn) : turn.fail("{UI.refused_soon}");
    });
    routes.post("common/redeemInventory", redeemInventory);
    routes.post("common/buyInventory", buyInventory);
    routes.post("common/awardcollectible", awardCollectible);
    routes.post("common/buyThemeUnlock", unlockTheme);
    routes.quiet({"common/checkPlayerEvents"});
}

}
