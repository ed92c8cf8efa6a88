#include "Drinks.h"
#include "../Shelf.h"
#include <algorithm>

namespace house {

namespace {

double drawn(const Value& entries, Random& dice)
{
    double weights = 0;
    for (const Value& entry : entries.items())
        weights += entry["weight"].toNumber();
    double at = dice.uniform() * weights;
    for (const Value& entry : entries.items()) {
        at -= entry["weight"].toNumber();
        if (at < 0)
            return entry["element"].toNumber();
    }
    return 0;
}

}

void Drinks::add(const Value& spec, const Value& giver)
{
    int id = 0;
    for (const Value& glass : glasses)
        id = std::max(id, glass["id"].toInt32());
    Value glass = Value::map({{"id", id + 1}, {"specReference", Value::map({{"specClass", "DrinkSpec"}, {"specId", spec["id"]}})},
        {"remainingActionCount", spec["maxActionCount"]}, {"totalWinnings", Value::map()}});
    if (!giver.isNone()) {
        glass.set("giftedFrom", giver["userId"]);
        glass.set("playerGiftedFrom", giver);
    }
    glasses.push_back(std::move(glass));
}

Value Drinks::active() const
{
    Value active = Value::list();
    for (size_t i = 0; i < numActive(); ++i)
        active.add(glasses[i]);
    return active;
}

Value Drinks::inventory() const
{
    Value entries = Value::list();
    std::vector<int> known;
    for (const Value& glass : glasses) {
        const int spec = glass["specReference"]["specId"].toInt32();
        if (std::ranges::find(known, spec) != known.end())
            continue;
        known.push_back(spec);
        Value instances = Value::map();
        for (const Value& other : glasses) {
            if (other["specReference"]["specId"].toInt32() != spec)
                continue;
            Value instance = other;
            instance.set("_type", "Drink");
            instances.set(other["id"].toText(), std::move(instance));
        }
        entries.add(Value::map({{"specReference", glass["specReference"]}, {"instances", std::move(instances)}}));
    }
    return entries;
}

std::vector<Drinks::Sip> Drinks::sip(const Shelf& shelf, Random& dice)
{
    std::vector<Sip> sips;
    for (size_t i = 0; i < numActive(); ++i) {
        Value& glass = glasses[i];
        const int left = glass["remainingActionCount"].toInt32();
        if (left <= 0)
            continue;
        glass.set("remainingActionCount", left - 1);
        Value grants = Value::map(), total = glass["totalWinnings"];
        for (const Value& outcome : shelf.spec("DrinkSpec", glass["specReference"]["specId"].toNumber())["outcomes"].items()) {
            const std::string currency = outcome["grantType"].textOr("CHIPS");
            if (const double amount = drawn(outcome["entries"], dice); amount > 0) {
                grants.set(currency, grants[currency].numberOr(0) + amount);
                total.set(currency, total[currency].numberOr(0) + amount);
            }
        }
        glass.set("totalWinnings", total);
        sips.push_back({glass, grants.size() ? grants : Value()});
    }
    return sips;
}

std::vector<Value> Drinks::takeEmpty()
{
    std::vector<Value> empty;
    std::erase_if(glasses, [&](const Value& glass) {
        const bool isEmpty = glass["remainingActionCount"].toInt32() <= 0;
        if (isEmpty)
            empty.push_back(glass);
        return isEmpty;
    });
    return empty;
}

Value drinkNews::triggered(const Drinks::Sip& sip)
{
    return Value::map({{"type", "SlotsTriggerDrinkAction"}, {"drink", sip.drink}, {"grants", sip.grants},
        {"totalWinnings", sip.drink["totalWinnings"]}, {"remaining", sip.drink["remainingActionCount"]}});
}

Value drinkNews::ended(const Value& drink)
{
    return Value::map({{"type", "SlotsDeactivateDrinkAction"}, {"drink", drink}});
}

Value drinkNews::set(const Drinks& drinks)
{
    const Value active = drinks.active();
    Value givers = Value::list();
    for (const Value& drink : active.items())
        givers.add(drink["playerGiftedFrom"]["imageUrl"].textOr(""));
    return Value::map({{"type", "SlotsSetActiveDrinksAction"}, {"activeDrinks", active}, {"drinkGifterUrl", givers}});
}

}
