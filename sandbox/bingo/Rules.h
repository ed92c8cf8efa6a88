#pragma once
#include "base/Random.h"
#include <array>
#include <bitset>
#include <vector>

// The rules of tide bingo: cards, lines and prizes.
namespace house::bingo {

constexpr int numbers = 75, squares = 25, centre = 12;
using Squares = std::bitset<squares>;
using Numbers = std::array<int, squares>; // column by column; 0 in the free centre

Numbers dealCard(Random&);
std::vector<int> drawBalls(Random&); // all 75 in random order

const std::vector<Squares>& lines(); // all patterns that win: columns, rows, diagonals, the corners and the full card
bool hasLine(Squares); // the centre counts as marked
double share(Squares); // how much of a line is marked, for the line that is nearest to full

// The settings of a hall.
struct Hall {
    int spec;
    std::array<int, 4> prizes; // in beans: for the first three bingos, and for each further one
    double betweenBalls; // seconds
    double fastest, slowest; // seconds that neighbours take from a full line to their claim
};
const Hall& hallOf(int spec);

// Seconds from the start to the first ball, and from the last ball to the end of claims.
constexpr double firstBall = 3, lastClaims = 4;
constexpr double bingosForCard = 0.34;
constexpr int tapsForPowerup = 15;
int prize(const Hall&, int place); // place counts from 1
int bingoLimit(int numCards); // the round ends after so many bingos
double patience(const Hall&, Random&); // seconds until a neighbour claims a full line
int numNeighbours(Random&);
int numCards(Random&); // that a neighbour buys

// The share of the price that comes back on average for a player with so many cards who claims `reaction` seconds after the ball.
double returnOf(const Hall&, int numCards, double reaction, int numRounds, Random&);

}
