#pragma once
#include "base/Numbers.h"
#include <cmath>
#include <span>
#include <vector>

namespace games {

// Splits an amount into as few chips as possible, the largest first. A rest below the smallest chip is dropped.
struct ChipsOf {
    double value; // of each chip
    int64_t count;
};
inline std::vector<ChipsOf> chipsFor(double amount, std::span<const double> values) // values: ascending
{
    std::vector<ChipsOf> chips;
    if (!std::isfinite(amount))
        return chips;
    for (auto value = values.rbegin(); value != values.rend(); ++value) {
        const int64_t count = clampToInt64(std::floor(amount / *value));
        if (count <= 0)
            continue;
        chips.push_back({*value, count});
        amount -= double(count) * *value;
    }
    return chips;
}

inline double computeStackValue(std::span<const ChipsOf> chips) // without half a chip
{
    double value = 0;
    for (const ChipsOf& kind : chips)
        value += kind.value * double(kind.count);
    return std::trunc(value);
}

// The same value in fewer chips.
inline std::vector<ChipsOf> consolidateStack(std::span<const ChipsOf> chips, std::span<const double> values)
{
    return chipsFor(computeStackValue(chips), values);
}

}
