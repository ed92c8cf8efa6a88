#pragma once
#include "base/Random.h"
#include "base/Value.h"
#include <vector>

// Keno as plain rules: twenty of eighty numbers are drawn.
namespace house::keno {

constexpr int numbers = 80, drawn = 20;

// Twenty different ones. A wish names the first of them ({"balls": [7, 21]}), or how many of the player's numbers come ({"catch":
// 0.5}: half of them), the last ball among them with {"gold": true}.
std::vector<int> draw(const std::vector<int>& picks, const Value& wish, Random&);

struct Result {
    std::vector<int> catches;
    double multiplier = 1;
    double pay = 0; // for each chip on a number, with the multiplier
};
Result judge(const Value& spec, const std::vector<int>& picks, const std::vector<int>& balls);

double returnOf(const Value& spec, size_t numPicks); // what comes back for each chip, in the long run

}
