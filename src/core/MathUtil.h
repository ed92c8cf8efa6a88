#pragma once
#include "base/Random.h"
#include <algorithm>
#include <bit>
#include <string_view>
#include <utility>
#include <vector>

namespace util {

namespace MathUtil {

// Keeps only the leading digit: 25999 becomes 20000. Numbers below 1000 only lose their fraction.
double roundChipsDown(double chips);
int64_t roundChipRewardUpToNearest1000(int64_t chips);

enum Rounding { ROUND_CEILING = 1, ROUND_UP, ROUND_FLOOR }; // ROUND_UP rounds to the nearest, halves upwards
// Keeps the first digits + 1 digits: 123456 with 2 becomes 123000. Shorter numbers stay unchanged.
uint32_t aestheticRound(uint32_t value, int digits, Rounding = ROUND_FLOOR);
// To the nearest multiple, halves upwards; negative values are rounded towards 0.
double roundToNearestMultiple(double value, double multiple);

constexpr int countBits(int32_t value) // of -1: 32
{
    return std::popcount(uint32_t(value));
}

// Both limits are included. A negative `least` is hardly ever returned, because fractions are cut towards 0.
int32_t randInt(int32_t least, int32_t most);
double randNumber(double least, double most); // a multiple of 0.001
uint32_t secureRandomId(); // cryptographically random

// Faster than std::sin and std::cos, with an error of about 0.001. For things that move in every frame.
double fastSin(double radians);
double fastCos(double radians);

}

// A fast random generator for long lists such as reel strips. Its sequence is that of the published xorshift with signed shifts.
class XORShift {
public:
    explicit XORShift(Random&);
    XORShift(int32_t x, int32_t y, int32_t z, int32_t w)
        : _x(x)
        , _y(y)
        , _z(z)
        , _w(w)
    {
    }
    int32_t generate();
    double uniform() { return uint32_t(generate()) * 0x1p-32; } // 0 <= result < 1

private:
    int32_t _x, _y, _z, _w;
};

namespace VectorUtil {

// Swaps each element, from the last down to the second, with a random one of the whole list.
template <class List, class Chance> void shuffle(List& list, Chance& random)
{
    for (size_t i = list.size(); i-- > 1;)
        std::swap(list[i], list[size_t(random.uniform() * double(list.size()))]);
}

template <class List, class T> bool has(const List& list, const T& element)
{
    return std::ranges::find(list, element) != std::ranges::end(list);
}

// The last index for which fits(element, value) is true, or -1.
template <class List, class T, class Fits> int indexOf(const List& list, const T& value, Fits fits)
{
    int place = int(list.size()) - 1;
    while (place >= 0 && !fits(list[size_t(place)], value))
        --place;
    return place;
}

}

namespace VersionUtil {

std::vector<int> parseVersion(std::string_view); // 1, 10, 2 for "1.10.2"; a piece that is no number is 0
// Negative, 0 or positive if the first version, such as "1.10.2", is lower, equal or higher. A version with fewer numbers is
// always lower.
int compare(std::string_view, std::string_view);

}

// Reads a runtime's version text, "LNX 21,0,3,174". The pieces refer to the given text; missing numbers are unset.
namespace RuntimeVersionUtil {

std::vector<std::string_view> getVersionData(std::string_view version); // "LNX 21", "0", "3", "174"
std::vector<std::string_view> getPlatformAndVersionData(std::string_view version); // "LNX", "21"
std::string_view getPlatform(std::string_view version);
double getMajorVersion(std::string_view version);
double getMinorVersion(std::string_view version);
double getBuildNumber(std::string_view version);

}

}
