#pragma once
#include "Seat.h"

namespace house::blackjack {

// The simulated players who keep the guests of a table company.
class Neighbours {
public:
    Neighbours(const Shelf&, std::string_view friendId, uint64_t seed); // that friend of the guest comes first

    // Seats one who isn't at the table yet, if there is any.
    void seat(Seat&, const std::vector<Seat>& table, const TableRules&);
    // Somebody else at the table has the same picture. The friend whom the guest has joined may stay nevertheless.
    bool isMistakable(const Value& userId, const Value& picture, const std::vector<Seat>& table) const;
    double usualBet(const Seat&, const TableRules&);
    bool isGenerous(); // tips the dealer in this round

private:
    const Shelf& _shelf;
    const std::string _friendId;
    Random _dice;
    std::vector<Value> _people; // the next one first
};

}
