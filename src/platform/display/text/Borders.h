#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace display {

// The borders between characters as a reader sees them, between words, or where a line may be broken.
enum class Border : uint8_t { Character, Word, Line };

// Positions in bytes, ascending. The first is 0 and the last is the end of the text, also for an empty text.
std::vector<uint32_t> borders(std::string_view text, Border);

}
