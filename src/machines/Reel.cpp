#include "machines/Reel.h"
#include "core/MathUtil.h"
#include <algorithm>
#include <cmath>

namespace dataModel::spec {

double Reel::makeValidReelIndex(double position) const
{
    const double length = double(symbols.size());
    if (position >= 0 && position < length) // the usual case, without a division
        return position;
    const double wrapped = position - std::floor(position / length) * length;
    return wrapped >= 0 && wrapped < length ? wrapped : 0; // rounding can make it equal to the length
}

int Reel::countSymbolsByName(std::string_view name) const
{
    return int(std::ranges::count_if(symbols, [&](const Symbol* each) { return each->name == name; }));
}

void Reel::shuffle(util::XORShift& random)
{
    util::VectorUtil::shuffle(symbols, random);
}

}
