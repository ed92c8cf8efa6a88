#include "Bar.h"
#include "Casino.h"
#include "base/Numbers.h"

// Buying drinks, and the kings of each drink.
namespace house {

namespace {

Answer buy(Turn& turn)
{
    const Fields& form = turn.request.form;
    const Value& drink = turn.casino.shelf().spec("DrinkSpec", form.number("drinkId"));
    if (const auto refusal = pay(turn, drink, form.text("currencyType")))
        return *refusal;
    bar::serve(turn, drink["id"].toInt32());
    return Value::map();
}

}

void serveDrinks(Routes& routes)
{
    for (const char* path : {"slots/buyDrink", "poker/buyDrink", "bj/buyDrink"})
        routes.post(path, buy);
    routes.post("common/getDrinkStates", [](Turn& turn) { return Value::map({{"states", bar::kings(turn.casino)}}); });
}

}
