#include "base/Text.h"
#include <cstring>
#include <limits>
#include <unicode/utf16.h>
#include <unicode/utf8.h>
#include <vector>

namespace {

// Calls tell(character, begin, end) for each character; a broken sequence is U+FFFD.
template <class F> void eachCharacter(std::string_view text, F tell)
{
    for (size_t at = 0; at < text.size();) {
        size_t begin = at;
        UChar32 character;
        U8_NEXT_OR_FFFD(text.data(), at, text.size(), character);
        tell(character, begin, at);
    }
}

template <class F> void eachUnit(std::string_view text, F tell)
{
    eachCharacter(text, [&](UChar32 character, size_t, size_t) {
        if (U_IS_BMP(character))
            return tell(char16_t(character));
        tell(char16_t(U16_LEAD(character)));
        tell(char16_t(U16_TRAIL(character)));
    });
}

// Skips ASCII characters, eight at a time.
size_t skipPlain(std::string_view text, size_t at)
{
    for (uint64_t word; at + 8 <= text.size(); at += 8) {
        std::memcpy(&word, text.data() + at, 8);
        if (word & 0x8080808080808080)
            break;
    }
    return at;
}

// A rule of a pattern: the units from..to are allowed or forbidden.
struct Range {
    char16_t from, to;
    bool isAllowed;
};

std::vector<Range> readPattern(std::string_view pattern)
{
    std::vector<Range> ranges;
    bool isAllowing = true, isEscaped = false, isRange = false;
    std::optional<char16_t> previous;
    eachUnit(pattern, [&](char16_t unit) {
        if (!std::exchange(isEscaped, false)) {
            if (unit == '\\') {
                isEscaped = true;
                return;
            }
            if (unit == '^') {
                isAllowing = !isAllowing;
                return;
            }
            if (unit == '-') {
                isRange = true;
                return;
            }
        }
        if (std::exchange(isRange, false)) {
            ranges.push_back({previous.value_or(0), unit, isAllowing});
            previous.reset();
        } else {
            ranges.push_back({unit, unit, isAllowing});
            previous = unit;
        }
    });
    return ranges;
}

}

size_t utf16Length(std::string_view text)
{
    size_t length = 0;
    eachUnit(text, [&](char16_t) { ++length; });
    return length;
}

std::u16string utf16(std::string_view text)
{
    std::u16string units;
    eachUnit(text, [&](char16_t unit) { units += unit; });
    return units;
}

std::strong_ordering compareUtf16(std::string_view left, std::string_view right)
{
    auto [mine, theirs] = std::mismatch(left.begin(), left.end(), right.begin(), right.end());
    if (mine == left.end() || theirs == right.end())
        return left.size() <=> right.size();
    // UTF-8 bytes sort like UTF-16 units, except that characters of two units sort below U+E000.
    auto rank = [](char byte) {
        auto lead = uint8_t(byte);
        return lead >= 0xF0 ? lead - 0xF0 + 0xEE : lead >= 0xEE ? lead + 0x10 : int(lead);
    };
    return rank(*mine) <=> rank(*theirs);
}

int32_t textHash(std::string_view text)
{
    uint32_t hash = 0;
    eachUnit(text, [&](char16_t unit) { hash = hash * 31 + unit; });
    return int32_t(hash);
}

std::string restricted(std::string_view text, std::optional<std::string_view> pattern)
{
    if (!pattern)
        return std::string(text);
    const std::vector<Range> ranges = readPattern(*pattern);
    const bool isAllowedAtFirst = pattern->starts_with('^');
    auto isAllowed = [&](char16_t unit) {
        bool allowed = isAllowedAtFirst;
        for (const Range& range : ranges) {
            if (unit >= range.from && unit <= range.to)
                allowed = range.isAllowed;
        }
        return allowed;
    };
    std::string kept;
    eachCharacter(text, [&](UChar32 character, size_t begin, size_t end) {
        // A character of two units is kept or dropped as a whole.
        if (U_IS_BMP(character) ? isAllowed(char16_t(character))
                                : isAllowed(U16_LEAD(character)) && isAllowed(U16_TRAIL(character)))
            kept += text.substr(begin, end - begin);
    });
    return kept;
}

std::string lowerCase(std::string_view text)
{
    std::string lower(text);
    for (char& letter : lower)
        letter = lowerCase(letter);
    return lower;
}

bool isUtf8(std::string_view text)
{
    for (size_t at = skipPlain(text, 0); at < text.size(); at = skipPlain(text, at)) {
        UChar32 character;
        U8_NEXT(text.data(), at, text.size(), character);
        if (character < 0)
            return false;
    }
    return true;
}

std::string replaced(std::string_view text, std::string_view old, std::string_view next)
{
    std::string made;
    size_t from = 0;
    for (size_t at; (at = text.find(old, from)) != text.npos; from = at + old.size())
        made.append(text, from, at - from).append(next);
    return made.append(text, from);
}

std::string mendUtf8(std::string_view text)
{
    if (isUtf8(text))
        return std::string(text);
    std::string mended;
    eachCharacter(text, [&](UChar32 character, size_t begin, size_t end) {
        if (character == 0xFFFD)
            mended += "\uFFFD";
        else
            mended += text.substr(begin, end - begin);
    });
    return mended;
}
