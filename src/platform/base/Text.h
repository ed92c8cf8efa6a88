#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Texts are UTF-8. These few count or compare in the 16-bit units that the server's and the layouts' rules speak of.
size_t utf16Length(std::string_view);
std::strong_ordering compareUtf16(std::string_view, std::string_view);
std::u16string utf16(std::string_view);
// 31 x hash + unit, wrapped at 32 bits.
int32_t textHash(std::string_view);

// The characters that a pattern allows: "0-9", "^0-9" for all others, "a-z^q" for all of them but one, "\-" for the character
// itself; the last match counts. No pattern allows everything, an empty one nothing.
std::string restricted(std::string_view text, std::optional<std::string_view> pattern);

bool isUtf8(std::string_view);
// Each broken sequence becomes U+FFFD.
std::string mendUtf8(std::string_view);
