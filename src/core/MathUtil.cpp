#include "core/MathUtil.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "core/StringUtil.h"

namespace util {

double MathUtil::roundChipsDown(double chips)
{
    double step = 1;
    while (chips >= 1000 && step * 10 <= chips)
        step *= 10;
    return std::isfinite(chips) ? std::floor(chips / step) * step : 0;
}

XORShift::XORShift(Random& random)
{
    for (int32_t* word : {&_x, &_y, &_z, &_w})
        *word = int32_t(random.uniform() * INT32_MAX);
}

int32_t XORShift::generate()
{
    const int32_t mixed = _x ^ int32_t(uint32_t(_x) << 11);
    _x = _y;
    _y = _z;
    _z = _w;
    return _w = _w ^ (_w >> 19) ^ mixed ^ (mixed >> 8);
}

int VersionUtil::compare(std::string_view a, std::string_view b)
{
    const auto left = StringUtil::split(a, '.'), right = StringUtil::split(b, '.');
    if (left.size() != right.size())
        return left.size() < right.size() ? -1 : 1;
    for (size_t i = 0; i < left.size(); ++i) {
        const int mine = toInt32(readNumber(left[i])), theirs = toInt32(readNumber(right[i]));
        if (mine != theirs)
            return mine < theirs ? -1 : 1;
    }
    return 0;
}

RuntimeVersion::RuntimeVersion(std::string_view text)
{
    const auto pieces = StringUtil::split(text, ',');
    const size_t blank = std::min(pieces[0].find(' '), pieces[0].size());
    platform = pieces[0].substr(0, blank);
    auto number = [](std::string_view digits) {
        const size_t end = digits.find_first_not_of("0123456789");
        return end == 0 || digits.empty() ? unset : readNumber(digits.substr(0, end));
    };
    major = number(pieces[0].substr(std::min(blank + 1, pieces[0].size())));
    minor = pieces.size() > 1 ? number(pieces[1]) : unset;
    build = pieces.size() > 2 ? number(pieces[2]) : unset;
}

}
