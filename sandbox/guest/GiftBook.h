#pragma once
#include "../Kept.h"
#include <map>
#include <vector>

namespace house {

// What a player has given to others and got from them, and what may be given; see Gifts.h.
struct GiftBook {
    // The last 30 of each, as {"timestamp", "rewards", "customMessage", "specId", "from", "to"}.
    static constexpr size_t remembered = 30;
    std::vector<Value> sent = kept("giftsSent", sent), received = kept("giftsReceived", received);
    static void remember(Value gift, std::vector<Value>& gifts)
    {
        gifts.push_back(std::move(gift));
        if (gifts.size() > remembered)
            gifts.erase(gifts.begin());
    }

    std::map<int, Value> offers = kept("offers", offers); // to give something to friends; not answered yet
    int numOffers = kept("numOffers", numOffers); // so far, for their ids
};

}
