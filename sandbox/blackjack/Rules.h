#pragma once
#include "base/Random.h"
#include "base/Value.h"
#include <string>
#include <vector>

// Blackjack as plain functions: what a hand counts, what may be done with it, what is wise, and what it pays.
namespace house::blackjack {

struct Card {
    int rank = 1; // 1 is the ace, 11 to 13 are the court
    char suit = 's';
    int value() const { return rank < 10 ? rank : 10; } // of an ace the low one
    std::string id() const; // "Td"
};
using Cards = std::vector<Card>;
Cards readCards(std::string_view ids); // "8s Td"; DataError for what is none

// What the house needs of a "TableSpec".
struct TableRules {
    int id = 0, seats = 5, decks = 6;
    double minBet = 5, maxBet = 500;
    double dealt = 0.66; // of the shoe, when it is shuffled; 0: after each round
    double timeToAct = 15'000; // milliseconds
    bool hitsSplitAces = true, surrenders = false, isTournament = false;
    static TableRules read(const Value& spec);
};

struct Hand {
    int cards = 0, low = 0; // all aces low
    int first = 0; // value of the first card
    bool hasAce = false, isPair = false, isSplit = false;

    void take(Card);
    int total() const { return low + (hasAce && low <= 11 ? 10 : 0); }
    Value totals() const; // [7, 17] while an ace may count high
    bool isBust() const { return low > 21; }
    bool isBlackjack() const { return cards == 2 && total() == 21; }
};

// A play, and sets of them.
enum Play : unsigned { None = 0, Stand = 1, Hit = 2, Double = 4, Split = 8, Surrender = 16 };
Value namesOf(unsigned plays); // as the client's buttons: ["STAND", "HIT"]
std::string nameOf(Play);

// What a seat with so many hands, and so many chips beside the bet, may do.
constexpr int mostHands = 4;
unsigned allowed(const Hand&, int hands, double bet, double chips, const TableRules&);

// The play with the highest expected value against endless decks.
Play advise(const Hand&, int dealersCard, unsigned allowed, const TableRules&);

// How people play.
enum class Temper { Wise, Careful, Lively, Timid, LikeTheDealer };
Play decide(Temper, const Hand&, int dealersCard, unsigned allowed, const TableRules&, Random&);

constexpr int dealerStands = 17;
double blackjackPays(double bet); // half chips are the guest's
double gain(const Hand&, const Hand& dealer, double bet); // without the stake; below 0 when it is lost

class Shoe {
public:
    Shoe(const TableRules&, Random&);
    Card draw(); // from an empty one the cards of earlier rounds
    bool isDue() const; // to be shuffled before the next round
    void shuffle();
    void layAside(); // what lies on the table is an earlier round's now
    int left() const { return int(_cards.size() - _next); }

private:
    const TableRules& _rules;
    Random& _dice;
    Cards _cards;
    size_t _next = 0, _round = 0; // the first card that lies on the table
};

}
