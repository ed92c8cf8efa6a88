#pragma once
#include <cstddef>

// What data from outside may ask for.
constexpr size_t deepestNesting = 256;
constexpr size_t largestInput = 64 << 20;
constexpr size_t largestContent = 256 << 20; // inflated, or with every reference written out
