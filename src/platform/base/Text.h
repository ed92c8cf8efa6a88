#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Texts are UTF-8. These functions count and compare in UTF-16 units, because the server's and the layouts' rules do.
size_t utf16Length(std::string_view);
std::strong_ordering compareUtf16(std::string_view, std::string_view);
std::u16string utf16(std::string_view);
// For each UTF-16 unit: hash = hash * 31 + unit, wrapped at 32 bits.
int32_t textHash(std::string_view);

// Keeps only the characters that a pattern allows: "0-9"; "^0-9" for all except digits; "a-z^q" for a to z without q; "\-" for
// the character "-" itself. The last match counts. Without a pattern all characters are allowed, with an empty pattern none.
std::string restricted(std::string_view text, std::optional<std::string_view> pattern);

// These only change the letters A to Z.
constexpr char lowerCase(char letter)
{
    return letter >= 'A' && letter <= 'Z' ? char(letter + ('a' - 'A')) : letter;
}
std::string lowerCase(std::string_view);

// Replaces each `old`, which mustn't be empty.
std::string replaced(std::string_view text, std::string_view old, std::string_view next);

bool isUtf8(std::string_view);
// Replaces each broken sequence with U+FFFD.
std::string mendUtf8(std::string_view);
