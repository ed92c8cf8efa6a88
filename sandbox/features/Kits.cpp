#include "Casino.h"
#include "data/Json.h"

// What the servers of the store and of the ad networks do for the game.
namespace house {

namespace {

constexpr double mostReward = 10'000;
constexpr const char* usualAmount = "exp.package_base_amounts.v1";

// The store vouches for a purchase: the game's server trusts nothing else.
Answer sign(OpenTurn& turn)
{
    const std::string_view purchase = turn.request.form.text("json");
    if (purchase.empty())
        return Reply{.status = 400};
    return turn.text(json::write(Value::map({{"signature", turn.casino.storeKey.signature(purchase)}})), "application/json");
}

// What the store has signed is credited, once. Its worth stands in the specs, never in what the client sends.
Answer confirm(Turn& turn, std::set<std::string>& credited)
{
    const Fields& form = turn.request.form;
    const std::string_view text = form.text("json");
    if (text.empty() || form.text("signature") != turn.casino.storeKey.signature(text))
        return turn.fail("The store knows nothing of this purchase");
    const Value purchase = json::read(text);
    const std::string id = purchase["productId"].toText();
    const Value& package = turn.casino.shelf().spec("PackageSpec", purchase["productId"].toNumber());
    double* purse = turn.guest.purse(package["currency"].text());
    if (id != form.text("productId") || !purse)
        return turn.fail("There is no such product");
    if (!credited.insert(purchase["purchaseToken"].toText()).second)
        return Value::map();
    *purse += turn.casino.shelf().spec("GameSettings", 1)["packageBaseAmounts"][id][usualAmount].toNumber();
    turn.guest.tell(Value::map({{"_type", "PurchaseComplete"}, {"productId", package["id"]}}));
    return Value::map({{"productsPurchased", Value::map({{id, 1}})}});
}

// A watched film, which the player learns of with the next answer.
Answer reward(OpenTurn& turn)
{
    const Fields& form = turn.request.form;
    Guest* guest = turn.casino.guest(form.text("user"));
    const double amount = form.number("amount");
    if (!guest || !guest->purse(form.text("currency")) || !(amount > 0 && amount <= mostReward))
        return Reply{.status = 400};
    guest->grant(form.text("currency"), amount);
    return turn.text("OK");
}

}

void serveKits(Routes& routes)
{
    routes.open("kits/store/sign", sign);
    routes.open("kits/reward", reward);
    auto credited = std::make_shared<std::set<std::string>>(); // purchases, by their tokens
    routes.post("common/confirmGooglePlayPurchase", [credited](Turn& turn) { return confirm(turn, *credited); });
}

}
