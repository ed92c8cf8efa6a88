#pragma once
#include "base/Random.h"
#include "base/Value.h"
#include <vector>

// Keno as plain rules: twenty of eighty numbers are drawn.
namespace house::keno {

constexpr int numbers = 80, drawn = 20;

// Draws twenty different numbers. A wish sets the first ones ({"balls": [7, 21]}), or the share of the player's numbers that is
// drawn ({"catch": 0.5}); with {"gold": true} the last ball is one of them.
std::vector<int> draw(const std::vector<int>& picks, const Value& wish, Random&);

struct Result {
    std::vector<int> catches;
    double multiplier = 1;
    double pay = 0; // for each chip on a number, including the multiplier
};
Result judge(const Value& spec, const std::vector<int>& picks, const std::vector<int>& balls);

double returnOf(const Value& spec, size_t numPicks); // average payout for each chip bet

}
