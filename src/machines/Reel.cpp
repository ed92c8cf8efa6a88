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

int Reel::getTallSymbolSegmentIndex(const std::vector<const Symbol*>& strip, int index)
{
    const int length = int(strip.size());
    const Symbol* symbol = strip[size_t(index)];
    if (!symbol || symbol->height <= 1)
        return 0;
    int above = 0;
    while (above < length - 1 && strip[size_t((index - above - 1 + length) % length)] == symbol)
        ++above;
    return above % symbol->height;
}

int Reel::countSymbolsByName(std::string_view name) const
{
    return int(std::ranges::count_if(symbols, [&](const Symbol* each) { return each->name == name; }));
}

int Reel::countSymbols(int32_t id) const
{
    return int(std::ranges::count(symbols, id, &Symbol::id));
}

std::vector<int32_t> Reel::getSymbolIds() const
{
    std::vector<int32_t> ids;
    for (const Symbol* symbol : symbols)
        ids.push_back(symbol->id);
    return ids;
}

int Reel::indexOfSymbolName(std::string_view name, int start) const
{
    for (size_t i = size_t(std::max(start, 0)); i < symbols.size(); ++i) {
        if (symbols[i]->name == name)
            return int(i);
    }
    return -1;
}

void Reel::shuffle(util::XORShift& random)
{
    util::VectorUtil::shuffle(symbols, random);
}

}
