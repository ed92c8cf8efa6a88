#pragma once
#include "base/Value.h"
#include <string>

namespace house {

// The cards of a round: "8s Td". What is left out, or has run out, the shoe decides.
struct CardWish {
    std::string guest; // his first two
    std::string dealer; // the hidden one and the open one
    std::string next; // what the guest's hands and the dealer draw then

    static CardWish read(const Value& row); // {"guest": "8s 8d", "dealer": "Tc 5h", "next": "Td 3s"}
};

}
