#pragma once
#include "../Kept.h"
#include "base/Random.h"
#include <map>
#include <memory>

namespace house {

namespace blackjack {
class Table;
}

// What a guest is at the blackjack tables.
struct CardPlayer {
    explicit CardPlayer(uint64_t seed)
        : dice(seed)
        , luck(~seed)
    {
    }

    std::shared_ptr<blackjack::Table> table; // where he sits
    int lastTable = 7000; // its number
    int playedIn = 0; // the room of his last round, until he hears what it has brought
    bool isBroke = false; // since then
    bool knowsTheGame = kept("knowsBlackjack", knowsTheGame); // he has played the lesson
    std::map<int, Value> trips = kept("trips", trips); // quests to other rooms that have begun, by id

    Value played() const; // his tutorials, as the client takes them
    Value tournament() const; // that waits for him; none

    Random dice; // for his cards
    Random luck; // for his neighbours
};

}
