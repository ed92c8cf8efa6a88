#include "util/MathUtil.h"
#include "base/Numbers.h"
#include "util/StringUtil.h"

namespace util {

double MathUtil::roundChipsDown(double chips)
{
    double step = 1;
    while (chips >= 1000 && step * 10 <= chips)
        step *= 10;
    return std::isfinite(chips) ? std::floor(chips / step) * step : 0;
}

int64_t MathUtil::roundChipRewardUpToNearest1000(int64_t chips)
{
    return chips < 1000 ? 1000 : chips + floorMod(-chips, 1000);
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

}
