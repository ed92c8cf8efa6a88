#include "Casino.h"
#include "base/Numbers.h"
#include "data/Json.h"
#include "guest/Subscriptions.h"

// The shop: credits purchases that the store has signed, and counts them.
namespace house {

namespace {

constexpr int purchasesForFreeOne = 4;
constexpr const char *dollars = "USD", *subscription = "VIP_SUBSCRIPTION_AWARD";

double priceOf(const Turn& turn, const Value& package)
{
    constexpr double deviceStore = 6;
    const Value& store = turn.casino.shelf().spec("ProductStoreSpec", deviceStore);
    return store["priceTiers"][package["priceTier"].toText()][dollars].numberOr(0);
}

// The amount comes from the specs, never from the client. A tier of the players club adds to it, and so does a sale that ran when
// the player paid.
void credit(Turn& turn, const Value& package, double paidAt)
{
    const Shelf& shelf = turn.casino.shelf();
    Value event = Value::map({{"_type", "PurchaseComplete"}, {"productId", package["id"]}});
    if (package["currency"].text() == subscription) {
        turn.guest.tell(std::move(event));
        return subscribe(turn.guest, shelf, package["externalSpecId"].toInt32(), turn.casino.now());
    }
    const Value& amounts = shelf.spec("GameSettings", 1)["packageBaseAmounts"][package["id"].toText()];
    const double boost = shelf.spec("VIPSpec", turn.guest.club.tier)["rewards"]["purchase"].numberOr(1);
    const double sale = turn.guest.sales.multiplier(package["id"].toInt32(), paidAt);
    const double amount = std::floor(std::floor(amounts["exp.package_base_amounts.v1"].numberOr(0) * boost) * sale);
    *turn.guest.purse(package["currency"].text()) += amount;
    event.set("amount", amount);
    turn.guest.tell(std::move(event));
}

Answer confirm(Turn& turn)
{
    const Fields& form = turn.request.form;
    const std::string_view text = form.text("json");
    if (text.empty() || form.text("signature") != turn.casino.storeKey.signature(text))
        return turn.fail("The store knows nothing of this purchase");
    const Value purchase = json::read(text);
    const std::string id = purchase["productId"].toText();
    const Value& package = turn.casino.shelf().spec("PackageSpec", purchase["productId"].toNumber());
    const std::string_view currency = package["currency"].text();
    if (id != form.text("productId") || (!turn.guest.purse(currency) && currency != subscription))
        return turn.fail("There is no such product");
    if (!turn.casino.creditedPurchases.insert(purchase["purchaseToken"].toText()).second)
        return Value::map();
    credit(turn, package, purchase["purchaseTime"].numberOr(turn.casino.now()));
    turn.guest.spending.add(priceOf(turn, package), turn.casino.now());
    earnPoints(turn.guest, turn.casino.shelf(), currency == "ZOL_TS" ? "zoltsPurchased" : "chipsPurchased", turn.casino.now());
    int& count = turn.guest.spending.towardsFree[std::string(currency)][package["priceTier"].toInt32()];
    if (count >= 0 && ++count == purchasesForFreeOne)
        count = -1; // the next one is free
    return Value::map({{"productsPurchased", Value::map({{id, 1}})}});
}

Answer freePurchase(Turn& turn)
{
    const Fields& form = turn.request.form;
    const Value& package = turn.casino.shelf().spec("PackageSpec", form.number("productId"));
    const std::string currency = package["currency"].toText();
    int& count = turn.guest.spending.towardsFree[currency][package["priceTier"].toInt32()];
    if (!turn.guest.purse(currency) || count >= 0)
        return turn.fail("{UI.refused_now}");
    count = 0;
    credit(turn, package, turn.casino.now());
    return Value::map({{"currencies", Value::map({{currency, *turn.guest.purse(currency)}})},
        {"buyNGetMFreeCounter", turn.guest.spending.counters()}});
}

}

void serveStore(Routes& routes)
{
    routes.post("common/confirmGooglePlayPurchase", confirm);
    routes.post("common/freePurchase", freePurchase);
}

}
