#include "Bar.h"
#include "Casino.h"
#include "People.h"
#include "blackjack/Table.h"

namespace house::bar {

namespace {

void tell(Turn& turn, Value news)
{
    SlotPlayer& player = turn.guest.slots;
    if (!player.company)
        return;
    player.company->playOn(turn.casino.now(), player.revision); // what the others did before
    player.company->tell(std::move(news), turn.guest.id, Company::guestSeat, turn.casino.now(), player.revision);
}

void book(Guest& guest, const Value& grants)
{
    for (const auto& [currency, amount] : grants.entries()) {
        if (double* purse = guest.purse(currency))
            *purse += amount.toNumber();
    }
}

// A neighbour is king until a guest has won more.
Value kingOf(const Casino& casino, int drink)
{
    if (const auto king = casino.drinkKings.find(drink); king != casino.drinkKings.end())
        return king->second;
    const Value people = casino.shelf().json("people.json");
    const std::span<const Value> others = people["others"].items();
    if (others.empty())
        return {};
    Value person = others[size_t(drink) % others.size()];
    person.set("player", Value(person));
    Value king = identity(person);
    king.set("winnings", casino.shelf().spec("DrinkSpec", drink)["firstKing"].numberOr(1000));
    return king;
}

}

void crown(Casino& casino, Guest& guest, const Value& drink)
{
    const int id = drink["specReference"]["specId"].toInt32();
    const double winnings = drink["totalWinnings"]["CHIPS"].numberOr(0);
    const Value before = kingOf(casino, id);
    if (winnings <= before["winnings"].numberOr(0))
        return;
    Value king = guest.identity();
    king.set("winnings", winnings);
    casino.drinkKings[id] = king;
    if (before["userId"].text() == guest.id)
        return;
    for (Guest& each : casino.guests()) {
        if (&each == &guest || each.isHere(casino.now()))
            each.tell(Value::map({{"_type", "DrinkKingEvent"}, {"specId", id}, {"king", king}}));
    }
}

void serve(Turn& turn, int drink, const Value& giver)
{
    turn.guest.drinks.add(turn.casino.shelf().spec("DrinkSpec", drink), giver);
    tell(turn, drinkNews::set(turn.guest.drinks));
    if (turn.guest.cards.table)
        turn.guest.cards.table->showDrinks(turn.guest);
    if (turn.guest.holdem.served)
        turn.guest.holdem.served();
}

void clear(Turn& turn)
{
    Drinks& drinks = turn.guest.drinks;
    const std::vector<Value> empty = drinks.takeEmpty();
    for (const Value& drink : empty)
        tell(turn, drinkNews::ended(drink));
    if (!empty.empty() && !drinks.glasses.empty())
        tell(turn, drinkNews::set(drinks));
}

Value sip(Turn& turn)
{
    Value drinks = Value::map();
    for (const Drinks::Sip& sip : turn.guest.drinks.sip(turn.casino.shelf(), turn.guest.luck)) {
        Value data = Value::map({{"specReference", sip.drink["specReference"]}, {"instanceId", sip.drink["id"]},
            {"remaining", sip.drink["remainingActionCount"]}, {"totalWinnings", sip.drink["totalWinnings"]}});
        if (!sip.grants.isNone()) {
            data.set("grants", sip.grants);
            book(turn.guest, sip.grants);
            tell(turn, drinkNews::triggered(sip));
            crown(turn.casino, turn.guest, sip.drink);
        }
        drinks.set(sip.drink["id"].toText(), std::move(data));
    }
    return drinks;
}

Value begun(const Turn& turn, const Value& sips)
{
    Value first = Value::list();
    for (const auto& [glass, sip] : sips.entries()) {
        const Value& spec = turn.casino.shelf().spec("DrinkSpec", sip["specReference"]["specId"].toNumber());
        if (sip["remaining"].toNumber() == spec["maxActionCount"].toNumber() - 1)
            first.add(sip);
    }
    return first;
}

Value kings(const Casino& casino)
{
    Value states = Value::map();
    for (int id = firstDrink; !casino.shelf().spec("DrinkSpec", id).isNone(); ++id) {
        const Value king = kingOf(casino, id);
        if (!king.isNone())
            states.set(std::to_string(id), Value::map({{"specId", id}, {"kings", Value::map({{"CHIPS", Value::list({king})}})}}));
    }
    return states;
}

bool sipAtTable(Guest& guest, const Shelf& shelf, int seat, const std::function<void(const std::string& act, Value fields)>& tell,
    const std::function<void(Guest&, const Value& drink)>& drinkWon)
{
    const auto about = [&](const Value& drink) {
        return Value::map({{"playerId", guest.id}, {"seatNumber", seat}, {"drinkSpecRef", drink["specReference"]},
            {"drinkInstanceId", drink["id"]}});
    };
    for (const Drinks::Sip& sip : guest.drinks.sip(shelf, guest.luck)) {
        if (sip.grants.isNone())
            continue;
        book(guest, sip.grants);
        Value won = about(sip.drink);
        won.set("grants", sip.grants);
        won.set("totalWinnings", sip.drink["totalWinnings"]);
        won.set("remaining", sip.drink["remainingActionCount"]);
        tell("Trigger", std::move(won));
        if (drinkWon)
            drinkWon(guest, sip.drink);
    }
    const std::vector<Value> empty = guest.drinks.takeEmpty();
    for (const Value& drink : empty)
        tell("Deactivate", about(drink));
    return !empty.empty();
}

}
