#pragma once
#include "Judge.h"

namespace house {

// The rules of a machine whose reels deal cards: each line is a hand of blackjack against the one dealer.
struct CardRules {
    CardRules(const Value& machine, const std::vector<Value>& symbols); // DataError for cards that nobody knows

    std::vector<uint8_t> deck; // as symbols
    size_t numDecks, leastCards; // with no more of them left a new shoe is opened
    bool dealerHitsSoft, playerHitsSoft;
    static constexpr int hitBelow = 17, best = 21;
    enum Rank : uint8_t { Moon, Ace }; // a moon is whatever serves best; the others are worth what they are
    std::vector<uint8_t> ranks; // by symbol

    enum End : uint8_t { Blackjack, Win, Push, Bust, Loss };
    std::array<std::array<double, 5>, 3> pays{}; // in line bets, by kind of spin
};

// A guest's own at each machine, kept between spins.
struct Shoe {
    void check(const CardRules&); // one of the book may hold cards that the machine has no more: then it is empty
    std::vector<uint8_t> cards; // the next one last
    std::vector<uint8_t> wished; // that come before them, the next one first
    uint8_t take(); // there are always enough for a spin
    auto parts() { return std::tie(cards); }
};

struct Hand {
    static constexpr size_t mostCards = 5; // on a line; the dealer has room for more
    std::array<uint8_t, 18> cards{}, values{}; // with each of them
    size_t count = 0;
    int value = 0;
    bool isSoft = false; // an ace or a moon still counts for more than 1
    bool isBlackjack() const { return count == 2 && value == CardRules::best; }
    void take(const CardRules&, uint8_t card);

private:
    int _low = 0, _aces = 0, _moons = 0;
};

// What a spin deals: the window reel by reel, then the dealer's hand.
struct Deal {
    Window window;
    Hand dealer;
    size_t cardsBefore = 0, cardsAfter = 0; // in the shoe
};
Deal deal(const SlotBook&, Shoe&, Random&);

// Lays wished cards on top: {"cards": ["Ah", "Kd", ...]} reel by reel, then the dealer's. Or shuffles until {"lose": true},
// {"win": 100} or {"freeSpins": true} comes true.
void arrange(const SlotBook&, Shoe&, const Value& wish, const Stake&, SpinKind, Random&);

struct PlayedHand {
    Hand hand;
    CardRules::End end;
    double payout;
};
std::vector<PlayedHand> playHands(const SlotBook&, const Deal&, const Stake&, SpinKind); // one for each line

}
