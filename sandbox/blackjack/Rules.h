#pragma once
#include "base/Random.h"
#include "base/Value.h"
#include <string>
#include <vector>

// The rules of blackjack: the value of a hand, the allowed plays, the best one, and what a hand pays.
namespace house::blackjack {

struct Card {
    int rank = 1; // 1: ace, 11 to 13: jack, queen, king
    char suit = 's';
    int value() const { return rank < 10 ? rank : 10; } // 1 for an ace
    std::string id() const; // "Td"
};
using Cards = std::vector<Card>;
Cards readCards(std::string_view ids); // reads "8s Td"; throws DataError for anything else

// The rules in a "TableSpec".
struct TableRules {
    int id = 0, seats = 5, decks = 6;
    double minBet = 5, maxBet = 500;
    double dealt = 0.66; // share of the shoe that is dealt before it is shuffled; 0: shuffle after each round
    double timeToAct = 15'000; // milliseconds
    double blackjackPays = 1.5, splitBlackjackPays = 1; // for each chip of the bet
    int dealerDrawsBelow = 17;
    bool dealerHitsSoft = true; // the dealer also draws on a soft hand of that value
    bool dealsHoleCard = true; // false: the dealer gets the second card after all turns
    int doublesFrom = 0; // the lowest hand that may be doubled
    bool doublesAfterSplit = true;
    int splits = 3; // of one hand
    bool splitsAcesAgain = true, hitsSplitAces = true;
    bool surrenders = false, isTournament = false;
    static TableRules read(const Value& spec);
};

struct Hand {
    int cards = 0, low = 0; // number of cards, and their value with all aces as 1
    int first = 0; // value of the first card
    bool hasAce = false, isPair = false, isSplit = false;

    void take(Card);
    int total() const { return low + (hasAce && low <= 11 ? 10 : 0); }
    Value totals() const; // [7, 17] while an ace can count 11
    bool isBust() const { return low > 21; }
    bool isBlackjack() const { return cards == 2 && total() == 21; }
};

// A play. Sets of plays are combined with "|".
enum Play : unsigned { None = 0, Stand = 1, Hit = 2, Double = 4, Split = 8, Surrender = 16 };
Value namesOf(unsigned plays); // as the client's buttons: ["STAND", "HIT"]
std::string nameOf(Play);

// The plays allowed for a player with so many hands, and so many chips beside the bet.
unsigned allowed(const Hand&, int hands, double bet, double chips, const TableRules&);

// The play with the highest expected value, calculated for an endless shoe.
Play advise(const Hand&, int dealersCard, unsigned allowed, const TableRules&);

// Styles of play.
enum class Temper { Wise, Careful, Lively, Timid, LikeTheDealer };
Play decide(Temper, const Hand&, int dealersCard, unsigned allowed, const TableRules&, Random&);

bool dealerDraws(const Hand&, const TableRules&);
double blackjackPays(const Hand&, double bet, const TableRules&); // rounded up to whole chips
double gain(const Hand&, const Hand& dealer, double bet, const TableRules&); // without the stake; negative for a loss

class Shoe {
public:
    Shoe(const TableRules&, Random&);
    Card draw(); // if the shoe is empty, the cards of earlier rounds are shuffled again
    bool isDue() const; // the shoe must be shuffled before the next round
    void shuffle();
    void layAside(); // the cards drawn so far may be shuffled again; call it before each round
    int left() const { return int(_cards.size() - _next); }

private:
    const TableRules& _rules;
    Random& _dice;
    Cards _cards;
    size_t _next = 0, _round = 0; // the next card, and the first card of the current round
};

}
