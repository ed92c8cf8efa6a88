#pragma once
#include "videoPoker/VideoPokerData.h"

namespace model {

// The player's bet: an amount per line, and the number of lines.
class VideoPokerBets {
public:
    static constexpr int columns = 5;

    // Takes the bets that are allowed on a level. The new bet is `before` if possible, otherwise the next one above the
    // current bet.
    void choose(const dataModel::spec::VideoPokerSpec&, int32_t level, int32_t before);
    void raise(); // starts again after the highest
    void lower(); // starts again after the lowest
    void raiseToLast() { _bet = _bets.back(); }
    int32_t perLine() const { return _bet; }

    int column = columns - 1; // of the paytable; selects the number of lines
    int lines() const { return column + 1; }
    double wager() const { return double(_bet) * lines(); }

private:
    std::vector<int32_t> _bets{10, 20, 30, 40, 50};
    int32_t _bet = 10;
};

}
