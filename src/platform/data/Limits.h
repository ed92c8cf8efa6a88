#pragma once
#include <cstddef>

// Limits for data from outside; sizes are in bytes.
constexpr size_t deepestNesting = 256;
constexpr size_t largestInput = 64 << 20;
constexpr size_t largestContent = 256 << 20; // after inflating, and with each reference counted as a copy
