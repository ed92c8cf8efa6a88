#include "machines/MatchRules.h"
#include "machines/SlotMachineSpec.h"
#include "reflect/Describe.h"
#include <algorithm>
#include <stdexcept>

namespace dataModel::slots::match {

namespace {

// The number of combinations in which the first `count` reels show one of the places that hits(reel) counts, and the others any.
template <class Hits> double onLine(const spec::ReelSet& reels, int count, Hits hits)
{
    double ways = count > 0;
    for (size_t i = 0; i < reels.size(); ++i)
        ways *= int(i) < count ? double(hits(i)) : double(reels[i].symbols.size());
    return ways;
}

}

bool BaseMatch::isSpinType(std::string_view type) const
{
    return spinTypes.empty() || std::ranges::find(spinTypes, type) != spinTypes.end();
}

int32_t BaseMatch::getSymbolId(const spec::SlotMachineSpec& machine, std::string_view symbol) const
{
    const spec::Symbol* found = std::ranges::count(symbols, symbol) > 0 ? machine.getSymbolByName(symbol) : nullptr;
    return found ? found->id : 0;
}

std::vector<double> BaseMatch::test(const spec::ReelSet&, int) const
{
    throw std::logic_error("Must override in derived class.");
}

int BaseMatch::countSymbolsByName(const spec::Reel& reel) const
{
    return int(std::ranges::count_if(
        reel.symbols, [&](const spec::Symbol* each) { return std::ranges::find(symbols, each->name) != symbols.end(); }));
}

std::vector<double> LineMatch::test(const spec::ReelSet& reels, int) const
{
    std::vector<double> figures;
    for (const std::string& symbol : symbols) {
        for (int count : counts)
            figures.push_back(onLine(reels, count, [&](size_t reel) { return reels[reel].countSymbolsByName(symbol); }));
    }
    return figures;
}

std::vector<double> LineMultiMatch::test(const spec::ReelSet& reels, int) const
{
    std::vector<double> figures;
    for (int count : counts)
        figures.push_back(onLine(reels, count, [&](size_t reel) { return countSymbolsByName(reels[reel]); }));
    return figures;
}

std::vector<double> SequenceMatch::test(const spec::ReelSet& reels, int) const
{
    auto hits = [&](size_t reel) { return reel < symbols.size() ? reels[reel].countSymbolsByName(symbols[reel]) : 0; };
    std::vector<double> figures;
    for (int count : counts)
        figures.push_back(onLine(reels, count, hits));
    return figures;
}

std::vector<double> ScatterMatch::test(const spec::ReelSet& reels, int windowHeight) const
{
    // ways[n]: number of combinations in which n of the reels so far show the symbol.
    std::vector<double> ways{1};
    for (const spec::Reel& reel : reels) {
        const double shown = double(countSymbolsByName(reel)) * windowHeight, hidden = double(reel.symbols.size()) - shown;
        ways.push_back(0);
        for (size_t n = ways.size(); n-- > 0;)
            ways[n] = ways[n] * hidden + (n > 0 ? ways[n - 1] * shown : 0);
    }
    std::vector<double> figures;
    for (int count : counts)
        figures.push_back(count >= 0 && size_t(count) < ways.size() ? ways[size_t(count)] : 0);
    return figures;
}

void BaseMatch::describe(Describe<BaseMatch>& c)
{
    using T = BaseMatch;
    c.fields<&T::displayName, &T::displayDescription, &T::anyOf, &T::distinct, &T::counts, &T::symbols, &T::spinTypes>();
}

void LineMatch::describe(Describe<LineMatch>& c)
{
    c.base<BaseMatch>();
}

void LineMultiMatch::describe(Describe<LineMultiMatch>& c)
{
    c.base<BaseMatch>();
}

void LineScatterMatch::describe(Describe<LineScatterMatch>& c)
{
    c.base<LineMultiMatch>();
}

void SequenceMatch::describe(Describe<SequenceMatch>& c)
{
    c.base<BaseMatch>();
}

void ScatterMatch::describe(Describe<ScatterMatch>& c)
{
    c.base<BaseMatch>();
}

void BonusMatch::describe(Describe<BonusMatch>& c)
{
    c.base<ScatterMatch>();
}

void ColumnCountMatch::describe(Describe<ColumnCountMatch>& c)
{
    c.base<BaseMatch>();
    c.field<&ColumnCountMatch::symbol>();
}

}
