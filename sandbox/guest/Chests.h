#pragma once
#include "../Kept.h"
#include <map>
#include <set>
#include <string>

namespace house {

class Casino;
class Guest;

// A player's mystery chests. Each opens when four others have given a key.
struct Chests {
    std::map<std::string, Value> own = kept("chests", own); // by suit
    double last = kept("lastChest", last); // when the last one came, in epoch milliseconds
    std::set<std::string> filled = kept("filledChests", filled); // chests of neighbours to which the player has given a key
};

// Grants a new chest when one is due, and adds a neighbour's key to each open one from time to time.
void fillChests(Guest&, Casino&);
// Another player's key for a chest, in this keyhole if it is free. False if the chest doesn't need it, or has the giver's.
bool takeKey(Guest& owner, const std::string& suit, const Guest& giver, size_t keyhole, Casino&);
// A neighbour's chests. Each opens when its owner says thanks for the guest's key, and after some days the tide brings others.
Value chestsOf(const Value& neighbour, const Guest&, Casino&);
int numUnopened(const Value& player, const Guest&, Casino&); // chests of another guest or of a neighbour, as this guest sees them
bool fillChestOf(const Value& neighbour, const std::string& suit, Guest&, size_t keyhole, Casino&); // false if it has this key
// What a player gets for a key when the chest is open: a drink from its owner.
Value thanksForKey(const Value& owner);

}
