#pragma once
#include "keno/KenoData.h"
#include <bitset>

namespace model {

// The numbers that the player has marked, and the bet per number.
class KenoBoard {
public:
    static constexpr int numbers = 80;

    explicit KenoBoard(Ref<const dataModel::spec::KenoSpec> spec)
        : _spec(std::move(spec))
    {
    }
    const dataModel::spec::KenoSpec& spec() const { return *_spec; }

    bool isMarked(int number) const { return _marks.test(size_t(number - 1)); }
    bool toggle(int number); // false if maxPicks numbers are marked already
    int count() const { return int(_marks.count()); }
    std::vector<int32_t> marked() const; // ascending
    void clear() { _marks.reset(); }

    // Sets the bets allowed at this level. If the current bet isn't allowed, it changes to the next higher one, if there is any.
    void chooseBets(int32_t level);
    void nextBet(); // after the highest bet follows the lowest
    int32_t bet() const { return _bet; }
    int32_t wager() const { return count() * _bet; }

    struct Payout {
        int catches;
        double win;
    };
    std::vector<Payout> payouts() const; // for the marked numbers and the current bet

private:
    Ref<const dataModel::spec::KenoSpec> _spec;
    std::bitset<numbers> _marks;
    std::vector<int32_t> _bets{10, 20, 30, 40, 50};
    int32_t _bet = 10;
};

}
