#pragma once
#include "Routes.h"

// What players give each other. Neighbours are pleased, and some give something back.
namespace house::gifts {

struct Gift {
    Value reward; // as the client's grants
    std::string message = {};
    int spec = 0; // that has its texts
};
// Other guests find it in their inbox. False: nobody knows the receiver.
bool give(Turn&, std::string_view receiver, const Gift&);
void thank(Turn&, const Value& neighbour, double after); // in seconds

// Offers that a guest may answer once, by their ids.
Value offer(Turn&, int spec, Value reward); // to pass something on to neighbours
Value offerAfterWin(Turn&); // a drink for some who are glad with him
Value offerAtMachine(Turn&); // {"giftOffer"} or {"buyOffer"} for some who sit down

Value log(const Turn&, std::string_view player); // "recentGiftsSent" and "recentGiftsReceived"

}
