/*
 * Converts doubles to integers and to text and reads them from text, with a defined result also
 * for NaN, infinity and values out of range. toInt32() and clampToInt32() build on toUint32() and
 * clampToInt64(). Both text directions leave the digits to to_chars and from_chars and add the
 * rest: the place of the point, blanks, signs and hexadecimal. readNumber() picks the form, checks
 * it and only then converts.
 */
#include "base/Numbers.h"
#include <algorithm>
#include <charconv>

uint32_t toUint32(double number)
{
    constexpr double range = 4294967296;
    if (!std::isfinite(number))
        return 0;
    // fmod keeps the number within 2^32 of 0, so it fits int64_t. A direct cast of a negative
    // double to uint32_t would be undefined; this way -1 becomes 4294967295.
    return uint32_t(int64_t(std::abs(number) < range ? number : std::fmod(number, range)));
}

int32_t toInt32(double number)
{
    return int32_t(toUint32(number));
}

int32_t clampToInt32(double number)
{
    return int32_t(std::clamp<int64_t>(clampToInt64(number), INT32_MIN, INT32_MAX));
}

int64_t clampToInt64(double number)
{
    // This is 2^63, which a double holds exactly. INT64_MAX would round up to it, so the test
    // below uses >= and lets only numbers that fit reach the cast.
    constexpr double limit = 9223372036854775808.0;
    if (std::isnan(number))
        return 0;
    return number >= limit ? INT64_MAX : number < -limit ? INT64_MIN : int64_t(number);
}

std::string numberText(double number)
{
    if (std::isnan(number))
        return "NaN";
    if (std::isinf(number))
        return number > 0 ? "Infinity" : "-Infinity";
    char buffer[32];
    // Whole numbers of up to 15 digits print as integers. The cast also turns -0 into "0".
    if (std::abs(number) < 1e15 && number == std::trunc(number))
        return {buffer, std::to_chars(buffer, std::end(buffer), int64_t(number)).ptr};

    // to_chars gives the shortest digits as "1.234e-05". The code below puts the decimal point in its place.
    std::string_view shortest(
        buffer, std::to_chars(buffer, std::end(buffer), std::abs(number), std::chars_format::scientific).ptr - buffer);
    size_t e = shortest.find('e');
    int exponent = 0;
    // from_chars reads a minus but not a plus, so a plus is skipped.
    std::from_chars(shortest.data() + e + (shortest[e + 1] == '+' ? 2 : 1), shortest.end(), exponent);
    std::string digits(1, shortest[0]);
    // A single digit such as "5e-07" has no point: `e` is 1 and nothing follows the first digit.
    if (e > 2)
        digits += shortest.substr(2, e - 2);

    std::string text = number < 0 ? "-" : "";
    // `whole` counts the digits before the point. 1234.5 has the digits "12345" and exponent 3, so
    // 4 digits go before it. For 1.234e-05 it is -4, which puts four zeros after "0." and gives
    // "0.00001234".
    int count = int(digits.size()), whole = exponent + 1;
    if (exponent < -6 || exponent > 20) {
        text += digits[0];
        if (count > 1)
            text.append(".").append(digits, 1);
        text.append(exponent < 0 ? "e-" : "e+").append(std::to_string(std::abs(exponent)));
    } else if (whole <= 0) {
        text.append("0.").append(-whole, '0').append(digits);
    } else if (whole >= count) {
        // The digits end before the point does: 1e20 has the digit "1" and `whole` 21, so 20 zeros
        // follow.
        text.append(digits).append(whole - count, '0');
    } else {
        text.append(digits, 0, whole).append(".").append(digits, whole);
    }
    return text;
}

namespace {

bool isDigit(char c)
{
    return c >= '0' && c <= '9';
}

std::string_view trimmed(std::string_view text)
{
    constexpr std::string_view blanks = " \t\n\r\v\f";
    size_t first = text.find_first_not_of(blanks);
    if (first == text.npos)
        return {};
    return text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

double readHexadecimal(std::string_view digits)
{
    double number = 0;
    for (char c : digits) {
        // Setting the bit 0x20 makes letters lower case. It also turns '@' into '`', which would
        // count as 9; the last test below rejects such characters.
        int digit = isDigit(c) ? c - '0' : (c | 0x20) - 'a' + 10;
        if (digit < 0 || digit > 15 || (!isDigit(c) && digit < 10))
            return unset;
        number = number * 16 + digit;
    }
    return digits.empty() ? unset : number;
}

// Accepts only digits with an optional point and exponent, not "inf" and "nan", which from_chars reads too.
bool isDecimal(std::string_view text)
{
    size_t at = 0, digits = 0;
    auto skipDigits = [&] {
        size_t begin = at;
        while (at < text.size() && isDigit(text[at]))
            ++at;
        return at - begin;
    };
    // Digits on either side of the point are enough: "5." and ".5" pass, "." fails.
    digits = skipDigits();
    if (at < text.size() && text[at] == '.') {
        ++at;
        digits += skipDigits();
    }
    if (digits == 0)
        return false;
    if (at < text.size() && (text[at] | 0x20) == 'e') {
        ++at;
        if (at < text.size() && (text[at] == '+' || text[at] == '-'))
            ++at;
        if (skipDigits() == 0)
            return false;
    }
    return at == text.size();
}

// from_chars doesn't tell overflow from underflow: the place of the first digit and the exponent do.
double readBeyondRange(std::string_view text)
{
    size_t e = std::min(text.find_first_of("eE"), text.size());
    std::string_view digits = text.substr(0, e);
    int64_t exponent = 0;
    if (e < text.size()) {
        std::string_view power = text.substr(e + 1);
        bool isNegative = power.starts_with('-');
        power.remove_prefix(isNegative || power.starts_with('+'));
        // An exponent too long for int64_t becomes one that outweighs the digits and can still be
        // negated and added to.
        if (std::from_chars(power.data(), power.data() + power.size(), exponent).ec != std::errc())
            exponent = INT32_MAX * int64_t(1000);
        exponent = isNegative ? -exponent : exponent;
    }
    int64_t point = int64_t(std::min(digits.find('.'), digits.size()));
    int64_t first = int64_t(digits.find_first_of("123456789"));
    // The sum is positive if the number is 1 or more. "1e400" gives 1 - 0 + 400, so infinity;
    // "0.001e-400" gives 1 - 4 - 400, so 0.
    return point - first + exponent > 0 ? std::numeric_limits<double>::infinity() : 0;
}

}

double readNumber(std::string_view text)
{
    text = trimmed(text);
    if (text.empty())
        return 0;
    if (text.starts_with("0x") || text.starts_with("0X"))
        return readHexadecimal(text.substr(2));
    // The sign is taken off only after the test for "0x", so "-0x10" goes on to isDecimal() and
    // gives NaN. isDecimal() accepts no further sign, which rules out "--5".
    bool isNegative = text[0] == '-';
    if (isNegative || text[0] == '+')
        text.remove_prefix(1);
    if (!isDecimal(text))
        return unset;
    double number = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc::result_out_of_range)
        number = readBeyondRange(text);
    return isNegative ? -number : number;
}
