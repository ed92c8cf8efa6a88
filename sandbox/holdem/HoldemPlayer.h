#pragma once
#include "../Kept.h"
#include <functional>
#include <map>
#include <set>

namespace house {

class Shelf;

// A guest's state at the hold'em tables and tournaments.
struct HoldemPlayer {
    double entries = kept("holdemEntries", entries, 1); // for tournaments
    bool reBuysIn = kept("holdemReBuysIn", reBuysIn), topsUp = kept("holdemTopsUp", topsUp);
    int hands = kept("holdemHands", hands); // played so far, for the planned hands of a new guest
    std::set<int> emojiPacks = kept("emojiPacks", emojiPacks, {1, 2}); // the two free ones, and those that were bought
    std::map<int, int> wins = kept("holdemWins", wins); // by tournament
    std::map<int, double> points = kept("cupPoints", points);

    // All three may be empty.
    std::function<void()> served; // tells the table about new drinks
    std::function<Value(const Value& userId)> tableWith; // "gameSpecId" and "gameId", if that player sits at the same table
    std::function<Value()> running; // the tournament that the player is still in, as the client's "inGame"

    Value record(const Shelf&) const; // as the client's player record has it
};

}
