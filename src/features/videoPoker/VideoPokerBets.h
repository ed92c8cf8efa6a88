#pragma once
#include "videoPoker/VideoPokerData.h"

namespace model {

// What the player bets: on each line, and on how many lines.
class VideoPokerBets {
public:
    static constexpr int columns = 5;

    // The bets of a level. The one before stays if it is among them, else it is the next higher one.
    void choose(const dataModel::spec::VideoPokerSpec&, int32_t level, int32_t before);
    void raise(); // and after the last the first
    void lower(); // and before the first the last
    void raiseToLast() { _bet = _bets.back(); }
    int32_t perLine() const { return _bet; }

    int column = columns - 1; // of the paytable
    int lines() const { return column + 1; }
    double wager() const { return double(_bet) * lines(); }

private:
    std::vector<int32_t> _bets{10, 20, 30, 40, 50};
    int32_t _bet = 10;
};

}
