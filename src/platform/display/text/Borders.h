#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace display {

// Where the parts of a text begin: the characters that a reader counts, its words, or whatever may begin a new line.
enum class Border : uint8_t { Character, Word, Line };

// In bytes, ascending, from 0 to the end of the text; both are there for an empty text too.
std::vector<uint32_t> borders(std::string_view text, Border);

}
