#include "Rules.h"
#include "../Mix.h"
#include <algorithm>
#include <cmath>
#include <numeric>

namespace house::bingo {

namespace {

constexpr int side = 5, numbersInColumn = numbers / side;

}

Numbers dealCard(Random& dice)
{
    Numbers card{};
    for (int column = 0; column < side; ++column) {
        std::array<int, numbersInColumn> columnNumbers{};
        std::iota(columnNumbers.begin(), columnNumbers.end(), column * numbersInColumn + 1);
        for (int row = 0; row < side; ++row) {
            std::swap(columnNumbers[size_t(row)], columnNumbers[size_t(dice.whole(row, numbersInColumn - 1))]);
            card[size_t(column * side + row)] = columnNumbers[size_t(row)];
        }
    }
    card[centre] = 0;
    return card;
}

std::vector<int> drawBalls(Random& dice)
{
    std::vector<int> balls(numbers);
    std::iota(balls.begin(), balls.end(), 1);
    mix(balls, dice);
    return balls;
}

const std::vector<Squares>& lines()
{
    static const std::vector<Squares> all = [] {
        std::vector<Squares> found(2 * side + 4);
        for (int column = 0; column < side; ++column) {
            for (int row = 0; row < side; ++row) {
                const size_t square = size_t(column * side + row);
                found[size_t(column)].set(square);
                found[size_t(side + row)].set(square);
                if (column == row)
                    found[2 * side].set(square);
                if (column + row == side - 1)
                    found[2 * side + 1].set(square);
                if (column % (side - 1) == 0 && row % (side - 1) == 0)
                    found[2 * side + 2].set(square);
                found[2 * side + 3].set(square);
            }
        }
        return found;
    }();
    return all;
}

namespace {

const std::vector<std::vector<size_t>>& lineSquares()
{
    static const std::vector<std::vector<size_t>> all = [] {
        std::vector<std::vector<size_t>> found;
        for (const Squares& line : lines()) {
            found.emplace_back();
            for (size_t square = 0; square < squares; ++square) {
                if (line.test(square))
                    found.back().push_back(square);
            }
        }
        return found;
    }();
    return all;
}

}

bool hasLine(Squares marked)
{
    marked.set(centre);
    return std::ranges::any_of(lines(), [&](const Squares& line) { return (line & ~marked).none(); });
}

double share(Squares marked)
{
    double best = 0;
    for (const Squares& line : lines())
        best = std::max(best, double((line & marked).count()) / double(line.count()));
    return best;
}

const Hall& hallOf(int spec)
{
    static const Hall ferryHall{2201, {12, 7, 5, 3}, 3.5, 2, 8}, bellLoft{2202, {19, 8, 5, 2}, 2.5, 1, 5};
    return spec == bellLoft.spec ? bellLoft : ferryHall;
}

int prize(const Hall& hall, int place)
{
    return hall.prizes[size_t(std::clamp(place, 1, 4) - 1)];
}

int bingoLimit(int numCards)
{
    return int(std::ceil(numCards * bingosForCard));
}

double patience(const Hall& hall, Random& dice)
{
    constexpr double sleepy = 0.08, nap = 10;
    return hall.fastest + dice.uniform() * (hall.slowest - hall.fastest) + (dice.uniform() < sleepy ? nap : 0);
}

int numNeighbours(Random& dice)
{
    return int(dice.whole(6, 8));
}

int numCards(Random& dice)
{
    return int(dice.whole(1, 6));
}

// Assumes a tap for each called number, a full meter after 15 taps, and a free mark from every third powerup.
double returnOf(const Hall& hall, int ownCards, double reaction, int numRounds, Random& dice)
{
    constexpr double price = 2, secondsAfterBall = 1e-6;
    struct Claim {
        double time, complete;
        bool isOwn;
    };
    struct Own {
        Numbers card;
        Squares marks;
        bool isDone = false;
    };
    double won = 0;
    for (int round = 0; round < numRounds; ++round) {
        const std::vector<int> balls = drawBalls(dice);
        std::array<int, numbers + 1> turn{}; // when each number is called; the free centre (0) counts at once
        for (size_t at = 0; at < balls.size(); ++at)
            turn[size_t(balls[at])] = int(at);
        std::vector<Claim> claims;
        for (int neighbour = numNeighbours(dice); neighbour > 0; --neighbour) {
            for (int left = numCards(dice); left > 0; --left) {
                const Numbers card = dealCard(dice);
                int first = numbers;
                for (const std::vector<size_t>& line : lineSquares()) {
                    int last = 0;
                    for (const size_t square : line)
                        last = std::max(last, turn[size_t(card[square])]);
                    first = std::min(first, last);
                }
                const double complete = first * hall.betweenBalls;
                claims.push_back({complete + patience(hall, dice), complete, false});
            }
        }
        std::vector<Own> own(size_t(ownCards), Own{});
        for (Own& each : own)
            each.card = dealCard(dice);
        int taps = 0;
        for (int ball = 0; ball < numbers; ++ball) {
            const double time = ball * hall.betweenBalls + secondsAfterBall;
            const auto mark = [&](Own& each, size_t square) {
                each.marks.set(square);
                if (!each.isDone && hasLine(each.marks)) {
                    each.isDone = true;
                    claims.push_back({time + reaction, time, true});
                }
            };
            for (Own& each : own) {
                const auto* found = std::ranges::find(each.card, balls[size_t(ball)]);
                if (each.isDone || found == each.card.end() || each.marks.test(size_t(found - each.card.begin())))
                    continue;
                mark(each, size_t(found - each.card.begin()));
                if (++taps % tapsForPowerup || dice.whole(0, 2))
                    continue;
                std::vector<std::pair<Own*, size_t>> open;
                for (Own& card : own) {
                    for (size_t square = 0; square < squares && !card.isDone; ++square) {
                        if (square != centre && !card.marks.test(square))
                            open.emplace_back(&card, square);
                    }
                }
                if (!open.empty()) {
                    const auto [lucky, square] = open[size_t(dice.whole(0, int64_t(open.size()) - 1))];
                    mark(*lucky, square);
                }
            }
        }
        std::ranges::sort(claims, {}, &Claim::time);
        const int limit = bingoLimit(int(claims.size()));
        const double end = claims[size_t(limit) - 1].time;
        int place = 0;
        for (const Claim& claim : claims) {
            if (place >= limit && !(claim.isOwn && claim.complete <= end && claim.time <= end + lastClaims))
                continue;
            ++place;
            if (claim.isOwn)
                won += prize(hall, place);
        }
    }
    return won / (price * ownCards * numRounds);
}

}
