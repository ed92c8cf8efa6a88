#pragma once
#include "base/Value.h"
#include <string>

namespace house {

// Wished cards for a round, as "8s Td". Missing ones come from the shoe.
struct CardWish {
    std::string guest; // his first two cards
    std::string dealer; // the hidden card and the open one
    std::string next; // drawn after that by the guest's hands and the dealer

    static CardWish read(const Value& row); // {"guest": "8s 8d", "dealer": "Tc 5h", "next": "Td 3s"}
};

}
