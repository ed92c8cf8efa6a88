#pragma once
#include "base/Random.h"
#include "base/Value.h"
#include <array>
#include <span>
#include <vector>

// The cards of the hold'em table, and what they are worth.
namespace house::holdem {

// A rank from the two (0) to the ace (12), times four, and a suit.
using Card = uint8_t;
constexpr Card cardsInDeck = 52;

Card readCard(std::string_view code); // "Ts"; DataError for what is none
std::vector<Card> readCards(std::string_view codes); // with blanks between them
Value codesOf(std::span<const Card>); // as the client takes them

// What the best five of up to seven cards are worth; the higher wins.
using Worth = uint32_t;
Worth worthOf(std::span<const Card>);
std::vector<Card> bestFive(std::span<const Card>);
Value describe(Worth, size_t numCards = 5); // in the words that the client translates
Value kickersBetween(Worth winner, Worth loser); // the one card that made the difference, if it was beside the hand itself

// The chance to win with the hole cards against so many players of whom nothing is known; a shared pot counts in part.
double chanceToWin(std::span<const Card> hole, std::span<const Card> board, int numOpponents, int numTries, Random&);

}
