#pragma once
#include "../Kept.h"
#include <map>
#include <memory>
#include <set>

namespace house {

namespace blackjack {
class Table;
}

// A guest's state at the blackjack tables.
struct CardPlayer {
    std::shared_ptr<blackjack::Table> table; // where he sits, perhaps with others, or null
    int playedIn = 0; // the room of his last round, until he has been told what it earned him
    bool knowsTheGame = kept("knowsBlackjack", knowsTheGame); // he has bet, or left the tutorial table
    std::map<int, Value> trips = kept("trips", trips); // quests that lead to other rooms, by id
    std::set<int> knownRooms = kept("blackjackRooms", knownRooms); // where he has played a round

    Value played() const; // finished tutorials, as the client reads them
    Value tournament() const; // the one he has paid for, to which his client returns; undefined if none
};

}
