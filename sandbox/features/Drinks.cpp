#include "Bar.h"
#include "Casino.h"
#include "base/Numbers.h"

// The bar: who pays for what, and who drinks it.
namespace house {

namespace {

struct Order {
    const Value& drink;
    double* purse;
    double price;
};

// What the guest wants to pay for, or why he can't.
std::variant<Order, std::string_view> readOrder(const Turn& turn, double drinkId, std::string_view currency)
{
    const Value& drink = turn.casino.shelf().spec("DrinkSpec", drinkId);
    double* purse = turn.guest.purse(currency);
    const double price = drink["purchaseOptions"][currency].numberOr(0);
    if (drink.isNone() || !purse || !(price > 0))
        return "Nobody sells this drink";
    if (*purse < price)
        return "You can't pay for this drink";
    return Order{drink, purse, price};
}

Answer buy(Turn& turn)
{
    const Fields& form = turn.request.form;
    const auto read = readOrder(turn, form.number("drinkId"), form.text("currencyType"));
    if (const auto* refusal = std::get_if<std::string_view>(&read))
        return turn.fail(*refusal);
    const Order& order = std::get<Order>(read);
    *order.purse -= order.price;
    bar::serve(turn, order.drink["id"].toInt32());
    return Value::map();
}

// A drink for a neighbour at the same machine.
Answer treat(Turn& turn)
{
    const Fields& form = turn.request.form;
    if (form.text("giftType") != "DRINK")
        return turn.fail("This can't be given");
    const double id = form.number("specId");
    const std::string currency = turn.casino.shelf().spec("DrinkSpec", id)["preferredCurrency"].textOr("CHIPS");
    const auto read = readOrder(turn, id, currency);
    if (const auto* refusal = std::get_if<std::string_view>(&read))
        return turn.fail(*refusal);
    const Order& order = std::get<Order>(read);
    SlotPlayer& player = turn.guest.slots;
    if (player.company)
        player.company->playOn(turn.casino.now(), player.revision);
    if (!player.company
        || !player.company->treat(
            form.text("recipientId"), order.drink, turn.guest.identity(), turn.casino.now(), player.revision))
        return turn.fail("Your neighbour has just left");
    *order.purse -= order.price;
    return Value::map({{"currency", currency}, {"newBalance", *order.purse}});
}

}

void serveDrinks(Routes& routes)
{
    for (const char* path : {"slots/buyDrink", "poker/buyDrink", "bj/buyDrink"})
        routes.post(path, buy);
    routes.post("common/social/sendGift", treat);
    routes.post("common/getDrinkStates", [](Turn& turn) { return Value::map({{"states", bar::kings(turn.casino)}}); });
}

}
