#include "Casino.h"
#include "base/Numbers.h"
#include <algorithm>

// What players collect, beside what they find at the machines.
namespace house {

namespace {

Answer buyPiece(Turn& turn)
{
    const Fields& form = turn.request.form;
    const int id = toInt32(form.number("collectibleId"));
    const std::string_view currency = form.text("currencyType");
    const Value& piece = turn.casino.shelf().spec("CollectibleSpec", id);
    const double price = piece["purchaseOptions"][currency].numberOr(0);
    double* purse = turn.guest.purse(currency);
    if (piece.isNone() || !purse || !(price > 0))
        return turn.fail("This is not for sale");
    if (turn.guest.count("CollectibleSpec", id))
        return turn.fail("You have this already");
    if (*purse < price)
        return turn.fail("You can't pay for this");
    *purse -= price;
    const auto sets = turn.casino.shelf().specs("CompleteCollectionSpec");
    const auto set = std::ranges::find_if(
        sets, [id](const Value& each) { return std::ranges::find(each["collection"].items(), Value(id)) != each["collection"].items().end(); });
    turn.guest.collect(id, set == sets.end() ? 0 : (*set)["id"].toInt32(), turn.casino.now());
    return Value::map();
}

// Who has all of them may begin anew.
Answer beginAnew(Turn& turn)
{
    const int id = toInt32(turn.request.form.number("collectionSpecId"));
    const Value& set = turn.casino.shelf().spec("CompleteCollectionSpec", id);
    const std::span<const Value> pieces = set["collection"].items();
    if (pieces.empty()
        || !std::ranges::all_of(pieces, [&](const Value& piece) { return turn.guest.count("CollectibleSpec", piece.toInt32()) > 0; }))
        return turn.fail("Some are still missing");
    for (const Value& piece : pieces)
        turn.guest.add("CollectibleSpec", piece.toInt32(), -turn.guest.count("CollectibleSpec", piece.toInt32()));
    return Value::map({{"collectionSpecId", id}});
}

}

void serveCollections(Routes& routes)
{
    routes.post("common/buycollectibles", buyPiece);
    routes.post("common/collectibles", beginAnew);
}

}
