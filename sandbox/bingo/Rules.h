#pragma once
#include "base/Random.h"
#include <array>
#include <bitset>
#include <vector>

// Tide bingo as plain rules: cards, lines and prizes.
namespace house::bingo {

constexpr int numbers = 75, squares = 25, centre = 12;
using Squares = std::bitset<squares>;
using Numbers = std::array<int, squares>; // column by column; 0 in the free centre

Numbers dealCard(Random&);
std::vector<int> drawBalls(Random&); // all of them

const std::vector<Squares>& lines(); // columns, rows, diagonals, the corners and the whole card
bool hasLine(Squares); // the centre counts as marked
double share(Squares); // of the line that is nearest to being full

// What differs from hall to hall.
struct Hall {
    int spec;
    std::array<int, 4> prizes; // in beans: for the first three, and all others
    double betweenBalls; // seconds
    double fastest, slowest; // neighbours, from a full line to their claim
};
const Hall& hallOf(int spec);

constexpr double firstBall = 3, lastClaims = 4; // seconds: after the start, and after the last ball
constexpr double bingosForCard = 0.34;
constexpr int tapsForPowerup = 15;
int prize(const Hall&, int place); // from 1
int bingoLimit(int numCards); // in a round
double patience(const Hall&, Random&); // of a neighbour with a full line
int numNeighbours(Random&);
int numCards(Random&); // that one of them buys

// The share of their price that so many cards bring back, for somebody who claims so many seconds after the ball.
double returnOf(const Hall&, int numCards, double reaction, int numRounds, Random&);

}
