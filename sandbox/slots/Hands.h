#pragma once
#include "Judge.h"

namespace house {

// The rules of a machine whose reels deal cards: each line is a hand of blackjack against the same dealer.
struct CardRules {
    CardRules(const Value& machine, const std::vector<Value>& symbols); // throws DataError for unknown cards

    std::vector<uint8_t> deck; // as symbol numbers
    size_t numDecks, leastCards; // a new shoe is shuffled when no more than leastCards are left
    bool dealerHitsSoft, playerHitsSoft;
    static constexpr int hitBelow = 17, best = 21;
    enum Rank : uint8_t { Moon, Ace }; // the moon is a joker; the others have their own value
    std::vector<uint8_t> ranks; // by symbol

    enum End : uint8_t { Blackjack, Win, Push, Bust, Loss };
    std::array<std::array<double, 5>, 3> pays{}; // in line bets, by kind of spin and result
};

// The cards left at one machine, stored for each guest between spins.
struct Shoe {
    void check(const CardRules&); // Empties a stored shoe that contains cards the machine no longer has.
    std::vector<uint8_t> cards; // the next one last
    std::vector<uint8_t> wished; // dealt before the others, the next one first
    uint8_t take(); // deal() makes sure that there are enough
    auto parts() { return std::tie(cards); }
};

struct Hand {
    static constexpr size_t mostCards = 5; // on a line; the dealer may have more
    std::array<uint8_t, 18> cards{}, values{}; // each card, and the hand's value with it
    size_t count = 0;
    int value = 0;
    bool isSoft = false; // an ace or moon counts more than its lowest value
    bool isBlackjack() const { return count == 2 && value == CardRules::best; }
    void take(const CardRules&, uint8_t card);

private:
    int _low = 0, _aces = 0, _moons = 0;
};

// The cards of a spin: the window reel by reel, then the dealer's hand.
struct Deal {
    Window window;
    Hand dealer;
    size_t cardsBefore = 0, cardsAfter = 0; // the number of cards in the shoe
};
Deal deal(const SlotBook&, Shoe&, Random&);

// Puts wished cards on top of the shoe: {"cards": ["Ah", "Kd", ...]}, reel by reel, then the dealer's. For {"lose": true},
// {"win": 100} or {"freeSpins": true} it shuffles until that comes next.
void arrange(const SlotBook&, Shoe&, const Value& wish, const Stake&, SpinKind, Random&);

struct PlayedHand {
    Hand hand;
    CardRules::End end;
    double payout;
};
std::vector<PlayedHand> playHands(const SlotBook&, const Deal&, const Stake&, SpinKind); // one for each line

}
