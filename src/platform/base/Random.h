#pragma once
#include "base/Bytes.h"
#include <random>

// The game's random numbers. It is passed to the code that needs it, so that tests can choose the seed.
class Random {
public:
    explicit Random(uint64_t seed)
        : _engine(seed)
    {
    }
    double uniform() { return double(_engine() >> 11) * 0x1p-53; } // 0 is included, 1 isn't
    int64_t whole(int64_t least, int64_t most); // both included; `least` if `most` isn't greater

private:
    std::mt19937_64 _engine;
};

// Cryptographically secure, for keys and ids.
Bytes secureBytes(size_t count);
