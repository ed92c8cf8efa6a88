#include "Collections.h"
#include "../Guest.h"
#include "../Shelf.h"
#include <algorithm>

namespace house {

void collect(Guest& guest, const Shelf& shelf, int piece, int set, double now)
{
    const auto tell = [&](const char* event, const char* type, int id, Value more) {
        more.set("_type", event);
        more.set("sender", guest.identity());
        more.set("earnedTime", now);
        more.set("specId", Value::map({{"specClass", type}, {"specId", id}}));
        guest.tell(std::move(more));
    };
    const Value& spec = shelf.spec("CompleteCollectionSpec", set);
    const std::span<const Value> pieces = spec["collection"].items();
    const auto numFound = [&] {
        return std::ranges::count_if(pieces, [&](const Value& id) { return guest.count("CollectibleSpec", id.toInt32()) > 0; });
    };
    const bool wasMissing = !guest.count("CollectibleSpec", piece) && std::ranges::find(pieces, Value(piece)) != pieces.end();
    const bool isRepeated = guest.count("CompleteCollectionSpec", set) > 0;
    // A torch for every fourth new piece of a machine's set, until the set is complete for the first time.
    constexpr int findsForTorch = 4;
    if (wasMissing && !isRepeated && numFound() % findsForTorch == findsForTorch - 1)
        guest.add("MapTicketSpec", 1);
    guest.add("CollectibleSpec", piece);
    ++guest.counters["finds"];
    tell("ObtainedCollectible", "CollectibleSpec", piece, Value::map({{"completeCollectionSpecId", set}}));
    if (!wasMissing || numFound() < std::ssize(pieces))
        return;
    guest.add("CompleteCollectionSpec", set);
    double reward = 0;
    const double rewards = spec[isRepeated ? "repeatRewardSpecId" : "initalRewardSpecId"].toNumber();
    for (const Value& grant : shelf.spec("RewardSetSpec", rewards)["rewards"].items())
        reward += grant["amount"].toNumber();
    guest.chips += reward;
    tell("ObtainedCollection", "CompleteCollectionSpec", set, Value::map({{"amount", reward}}));
}

}
