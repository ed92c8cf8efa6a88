#pragma once
#include <cmath>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

// The default of reals that data may leave out. Compare with isSet, never with a number.
inline constexpr double unset = std::numeric_limits<double>::quiet_NaN();
inline bool isSet(double number)
{
    return !std::isnan(number);
}

// Whole numbers from reals: the fraction is cut and the rest wraps at 32 bits; what is not finite is 0.
int32_t toInt32(double);
uint32_t toUint32(double);
// The same without wrapping: held within the range, and 0 for what is no number.
int32_t clampToInt32(double);
int64_t clampToInt64(double);

// The remainder with the sign of the divisor: -1 of 3 is 2. A divisor of 0 gives 0 for whole numbers.
int64_t floorMod(int64_t number, int64_t divisor);
double floorMod(double number, double divisor);
// To the nearest whole number, halves upwards: -0.5 is 0.
double roundHalfUp(double);

// The shortest text that reads back as the same number: "0.000001", "1e-7", "100000000000000000000", "1e+21", "NaN",
// "-Infinity"; -0 is "0".
std::string numberText(double);
// Into a buffer of at least numberTextSize characters; gives the end of the text.
inline constexpr int numberTextSize = 32;
char* writeNumber(char* buffer, double);

// Blanks around the number are ignored and an empty text is 0. Decimal with sign, fraction and exponent, or hexadecimal
// digits after "0x"; anything else is NaN.
double readNumber(std::string_view);
