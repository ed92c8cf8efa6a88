#pragma once
#include "base/Random.h"
#include <algorithm>
#include <string_view>
#include <utility>

namespace util {

namespace MathUtil {

// Only the leading digit stays: 25999 becomes 20000. Below 1000 all of them do.
double roundChipsDown(double chips);
int64_t roundChipRewardUpToNearest1000(int64_t chips);

enum Rounding { ROUND_CEILING = 1, ROUND_UP, ROUND_FLOOR }; // ROUND_UP: to the nearest, halves upwards
// One more leading digit stays than `digits` says: 123456 with 2 becomes 123000. Numbers that are no longer than that stay whole.
uint32_t aestheticRound(uint32_t value, int digits, Rounding = ROUND_FLOOR);
// To the nearest multiple, halves upwards; numbers below 0 go towards it.
double roundToNearestMultiple(double value, double multiple);

// Both included. A least below 0 hardly ever comes up itself, since fractions are cut towards 0.
int32_t randInt(int32_t least, int32_t most);
double randNumber(double least, double most); // a multiple of 0.001
uint32_t secureRandomId(); // nobody can guess it

// Good to a thousandth, for what moves on every frame.
double fastSin(double radians);
double fastCos(double radians);

}

// A quick source of chance for long lists, such as reel strips. Its sequence is the published one with signed shifts.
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
    double uniform() { return uint32_t(generate()) * 0x1p-32; } // from 0 to below 1

private:
    int32_t _x, _y, _z, _w;
};

namespace VectorUtil {

// Each place, from the last down to the second, swaps with any place of the list.
template <class List, class Chance> void shuffle(List& list, Chance& random)
{
    for (size_t i = list.size(); i-- > 1;)
        std::swap(list[i], list[size_t(random.uniform() * double(list.size()))]);
}

template <class List, class T> bool has(const List& list, const T& element)
{
    return std::ranges::find(list, element) != std::ranges::end(list);
}

// The last place whose element fits, or -1.
template <class List, class T, class Fits> int indexOf(const List& list, const T& value, Fits fits)
{
    int place = int(list.size()) - 1;
    while (place >= 0 && !fits(list[size_t(place)], value))
        --place;
    return place;
}

}

namespace VersionUtil {

// Below, at or above 0 as the first of two versions such as "1.10.2" is lower, equal or higher. One with fewer pieces is
// always the lower one.
int compare(std::string_view, std::string_view);

}

// The parts of a runtime's own version, "LNX 21,0,3,174": numbers that are not there are unset.
struct RuntimeVersion {
    explicit RuntimeVersion(std::string_view);
    std::string_view platform; // lives as long as the text
    double major, minor, build;
};

}
