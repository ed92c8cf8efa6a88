#pragma once
#include "base/Random.h"
#include "base/Value.h"
#include <array>
#include <span>
#include <vector>

// Cards of hold'em, and the value of hands.
namespace house::holdem {

// Rank * 4 + suit; ranks go from 0 (two) to 12 (ace).
using Card = uint8_t;
constexpr Card cardsInDeck = 52;

Card readCard(std::string_view code); // reads "Ts"; throws DataError for anything else
std::vector<Card> readCards(std::string_view codes); // separated by spaces
Value codesOf(std::span<const Card>); // as the client reads them

// The value of the best five of up to seven cards; the higher one wins.
using Worth = uint32_t;
Worth worthOf(std::span<const Card>);
std::vector<Card> bestFive(std::span<const Card>);
Value describe(Worth, size_t numCards = 5); // as the client's hand description
// The kicker that decided between two hands of the same kind; empty if no kicker did.
Value kickersBetween(Worth winner, Worth loser);

// The chance to win against so many players with unknown cards, estimated from random deals. A shared pot counts in part.
double chanceToWin(std::span<const Card> hole, std::span<const Card> board, int numOpponents, int numTries, Random&);

}
