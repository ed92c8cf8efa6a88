#include "guest/Collections.h"
#include "Casino.h"
#include "base/Numbers.h"
#include <algorithm>

// Collections: buying pieces, and starting a complete set again.
namespace house {

namespace {

Answer buyPiece(Turn& turn)
{
    const int id = toInt32(turn.request.form.number("collectibleId"));
    if (turn.guest.count("CollectibleSpec", id))
        return turn.fail("{UI.refused_have}");
    const Value& piece = turn.casino.shelf().spec("CollectibleSpec", id);
    if (const auto refusal = pay(turn, piece, turn.request.form.text("currencyType")))
        return *refusal;
    const auto sets = turn.casino.shelf().specs("CompleteCollectionSpec");
    const auto set = std::ranges::find_if(sets, [id](const Value& each) {
        return std::ranges::find(each["collection"].items(), Value(id)) != each["collection"].items().end();
    });
    collect(turn.guest, turn.casino.shelf(), id, set == sets.end() ? 0 : (*set)["id"].toInt32(), turn.casino.now());
    return Value::map();
}

// Removes the pieces of a complete set, so that the guest can collect it again.
Answer beginAnew(Turn& turn)
{
    const int id = toInt32(turn.request.form.number("collectionSpecId"));
    const Value& set = turn.casino.shelf().spec("CompleteCollectionSpec", id);
    const std::span<const Value> pieces = set["collection"].items();
    if (pieces.empty() || !set["repeatRewardSpecId"].truth() || !std::ranges::all_of(pieces, [&](const Value& piece) {
            return turn.guest.count("CollectibleSpec", piece.toInt32()) > 0;
        }))
        return turn.fail("{UI.refused_now}");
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
