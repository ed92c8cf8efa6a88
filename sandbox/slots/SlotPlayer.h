#pragma once
#include "../Kept.h"
#include "Company.h"
#include "Wish.h"
#include <map>
#include <memory>
#include <optional>

namespace house {

class Contest;

// What a guest has at the machines; all by machine.
struct SlotPlayer {
    explicit SlotPlayer(uint64_t seed)
        : dice(seed)
        , luck(~seed)
    {
    }

    // Free spins are played with the bet that won them.
    struct Series {
        int spins = 0; // that are left
        Stake stake;
        Value lines; // as the client names them
        double winnings = 0;
        Marks marks; // that they have left at the machine
        auto parts() { return std::tie(spins, stake, lines, winnings, marks); }
    };
    std::map<int, Series> freeSpins = kept("freeSpins", freeSpins);
    std::map<int, Value> flowerBeds = kept("flowerBeds", flowerBeds); // that wait for him to plant them
    static constexpr int mostSocialSpins = 9;
    static constexpr double giftOdds = 60; // paid spins for each of them
    std::map<int, int> socialSpins = kept("socialSpins", socialSpins); // that neighbours have given
    std::map<int, Stake> lastBets = kept("lastBets", lastBets); // with which they are played
    std::map<int, Shoe> shoes = kept("shoes", shoes); // where cards are dealt
    std::map<int, int> coming = kept("comingFinds", coming); // collectibles that the next spin finds
    std::map<int, size_t> toured = kept("toured", toured); // first spins that were wished for a new guest

    double learned = kept("learned", learned); // by spins that haven't brought their experience yet
    int lessons = 0; // so many
    int machine = 0, lastMachine = kept("lastMachine", lastMachine); // where he sits, and has sat last; 0: nowhere
    int revision = 0; // of what the client knows of it
    std::optional<Company> company; // while he sits there
    std::shared_ptr<Contest> contest; // that he has paid for

    Random dice; // for spins, and nothing else: whoever draws from it changes all that follow
    Random luck; // for what is found on the way

    Value record() const; // as the client's record of the player takes it
};

}
