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
    std::shared_ptr<blackjack::Table> table; // where the guest sits, perhaps with others, or null
    int playedIn = 0; // the room of the last round, until the guest has been told what it earned
    bool knowsTheGame = kept("knowsBlackjack", knowsTheGame); // has bet, or left the tutorial table
    std::map<int, Value> trips = kept("trips", trips); // quests that lead to other rooms, by id
    std::set<int> knownRooms = kept("blackjackRooms", knownRooms); // where the guest has played a round

    Value played() const; // finished tutorials, as the client reads them
    Value tournament() const; // the one that is paid for, to which the client returns; undefined if none
};

}
