#pragma once
#include "base/Bytes.h"
#include <random>

// The game's chance, handed in wherever it is needed; tests choose the seed.
class Random {
public:
    explicit Random(uint64_t seed)
        : _engine(seed)
    {
    }
    double uniform() { return double(_engine() >> 11) * 0x1p-53; } // from 0 to below 1
    int64_t whole(int64_t least, int64_t most); // both included; least when there is nothing between

private:
    std::mt19937_64 _engine;
};

// For keys and ids that nobody may guess.
Bytes secureBytes(size_t count);
