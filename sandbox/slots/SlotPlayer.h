#pragma once
#include "../Kept.h"
#include "Company.h"
#include "Wish.h"
#include <map>
#include <memory>
#include <optional>

namespace house {

class Contest;

// A guest's state at the slot machines. All maps are by machine.
struct SlotPlayer {
    explicit SlotPlayer(uint64_t seed)
        : dice(seed)
        , luck(~seed)
    {
    }

    // Free spins use the bet with which they were won.
    struct Series {
        int spins = 0; // left
        Stake stake;
        Value lines; // in the client's format
        double winnings = 0;
        Marks marks;
        auto parts() { return std::tie(spins, stake, lines, winnings, marks); }
    };
    std::map<int, Series> freeSpins = kept("freeSpins", freeSpins);
    std::map<int, Value> flowerBeds = kept("flowerBeds", flowerBeds); // unfinished bonus games
    static constexpr int mostSocialSpins = 9;
    static constexpr double giftOdds = 60; // average number of paid spins between two gifts from neighbours
    std::map<int, int> socialSpins = kept("socialSpins", socialSpins); // free spins given by neighbours
    std::map<int, Stake> lastBets = kept("lastBets", lastBets); // the bets used for those spins
    std::map<int, Shoe> shoes = kept("shoes", shoes); // at machines that deal cards
    std::map<int, int> coming = kept("comingFinds", coming); // collectibles that the next spin will find
    std::map<int, size_t> toured = kept("toured", toured); // planned first spins that a new guest has already had

    std::vector<Value> jackpots = kept("jackpots", jackpots); // won so far, each with its machine, amount and time

    double learned = kept("learned", learned); // experience that isn't booked yet: it comes with every third spin
    int lessons = 0; // the number of those spins
    double untold = 0; // the reward of a collection: answers to spins leave it out until another one tells the balance
    int machine = 0, lastMachine = kept("lastMachine", lastMachine); // 0: none
    std::map<int, double> lastPlays = kept("lastPlays", lastPlays); // when the player last sat down; only machines of the lobby
    int revision = 0; // counts the changes that the client has to read
    std::optional<Company> company; // the neighbours while the player sits there
    Said heard; // the chat at the last machine
    std::shared_ptr<Contest> contest; // the tournament that is paid for, or null
    double lastHeard = 0; // when the client has asked for the news of a machine

    Random dice; // for spins only: any other use would change all later spins
    Random luck; // for everything else

    void standUp()
    {
        machine = 0;
        if (company)
            heard = company->talk().said();
        company.reset();
    }
    Value record() const; // as the client's player record has it
};

}
