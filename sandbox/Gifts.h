#pragma once
#include "Routes.h"

// Gifts between players. Neighbours thank for theirs, and some send one back.
namespace house::gifts {

struct Gift {
    Value reward; // as the client's reward grants
    std::string message = {};
    int spec = 0; // of the offer that it comes from, with its texts
    bool isServed = false; // a neighbour has got it, and given thanks: it is only remembered
    std::string picture = {}; // that the giver has uploaded
};
// Puts the gift into another guest's inbox. False if there is no such player.
bool give(Turn&, std::string_view receiver, const Gift&);
void thank(Turn&, const Value& neighbour, double after); // sends the neighbour's thanks, after so many seconds
bool isGift(const Shelf&, int request); // of the social network
// For the guest's log: a gift that was no pending reward. Of these it keeps the last one from each player.
void remember(const Turn&, const Value& giver);

// Offers to give something to friends. A guest can answer each once, by its id.
Value offer(Turn&, int spec, Value reward); // to give this reward to some neighbours
Value offerAfterWin(Turn&); // after a big win: a drink for friends
Value offerAtMachine(Turn&); // {"giftOffer"}, {"buyOffer"} or nothing, depending on how often the guest has sat down

Value log(const Turn&, std::string_view player); // "recentGiftsSent" and "recentGiftsReceived"

}
