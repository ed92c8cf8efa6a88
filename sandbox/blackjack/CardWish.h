#pragma once
#include "Rules.h"
#include <string>

namespace house {

// Wished cards for a round, as "8s Td". Missing ones come from the shoe.
struct CardWish {
    std::string guest; // the first two cards; of several guests at the table: "8s Td, 9h 9c"
    std::string dealer; // the hidden card and the open one
    std::string next; // drawn after that by the guests' hands and the dealer

    static CardWish read(const Value& row); // {"guest": "8s 8d", "dealer": "Tc 5h", "next": "Td 3s"}
    std::vector<blackjack::Cards> guests() const;
};

}
