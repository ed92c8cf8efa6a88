#pragma once
#include <cmath>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>

// The default of numbers that data may omit: NaN. Test for it with isSet(), not with ==.
inline constexpr double unset = std::numeric_limits<double>::quiet_NaN();
inline bool isSet(double number)
{
    return !std::isnan(number);
}

// Cut off the fraction and wrap at 32 bits. NaN and infinity become 0.
int32_t toInt32(double);
uint32_t toUint32(double);
// Cut off the fraction and clamp to the range of the type. NaN becomes 0.
int32_t clampToInt32(double);
int64_t clampToInt64(double);
// Converts a number to the type of a member or parameter.
template <class T> T numberAs(double number)
{
    if constexpr (std::is_same_v<T, bool>)
        return number != 0 && !std::isnan(number);
    else if constexpr (std::is_floating_point_v<T>)
        return T(number);
    else if constexpr (sizeof(T) == 8)
        return T(clampToInt64(number));
    else
        return T(toInt32(number));
}

// The remainder with the sign of the divisor: floorMod(-1, 3) is 2. Integers give 0 for the divisor 0.
template <class A, class B> auto floorMod(A number, B divisor)
{
    if constexpr (std::is_integral_v<A> && std::is_integral_v<B>) {
        if (divisor == 0 || divisor == B(-1))
            return int64_t(0);
        int64_t rest = int64_t(number) % int64_t(divisor);
        return rest != 0 && (rest < 0) != (divisor < 0) ? rest + int64_t(divisor) : rest;
    } else {
        double rest = std::fmod(number, divisor);
        return rest != 0 && (rest < 0) != (divisor < 0) ? rest + divisor : rest;
    }
}
// To the nearest whole number, halves upwards: -0.5 is 0.
inline double roundHalfUp(double number)
{
    double below = std::floor(number);
    return number - below >= 0.5 ? below + 1 : below;
}

// The shortest text that reads back as the same number: "0.000001", "1e-7", "100000000000000000000", "1e+21", "NaN",
// "-Infinity"; -0 is "0".
std::string numberText(double);

// Blanks around the number are ignored and an empty text is 0. Decimal with sign, fraction and exponent, or hexadecimal
// digits after "0x"; anything else is NaN.
double readNumber(std::string_view);
