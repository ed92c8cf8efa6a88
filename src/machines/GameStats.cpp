#include "machines/GameStats.h"
#include "core/MathUtil.h"

namespace util {

using dataModel::spec::PaytableEntry;
using dataModel::spec::ReelSet;
using dataModel::spec::SlotMachineSpec;
using namespace dataModel::slots::match;

namespace {

ReelSet paidReels(const SlotMachineSpec& machine)
{
    XORShift anyOrder{1, 2, 3, 4}; // the order of symbols doesn't matter here
    auto sets = machine.makeReels(anyOrder);
    return sets.empty() ? ReelSet() : std::move(sets.front());
}

class Count {
public:
    explicit Count(const SlotMachineSpec& machine)
        : _machine(machine)
        , _reels(paidReels(machine))
    {
        for (size_t entry = 0; entry < machine.paytable.size(); ++entry)
            addVariants(entry);
    }
    GameStats::Hits hits()
    {
        GameStats::Hits all;
        for (PaytableEntryVariant& variant : _variants)
            all[_machine.paytable[variant.entry].get()] += hitsOf(variant);
        return all;
    }

private:
    void addVariants(size_t entry)
    {
        constexpr size_t most = 10; // limit for wilds per combination
        const auto& symbols = _machine.paytable[entry]->symbols;
        const auto* wild = _machine.getWildSymbol();
        std::vector<size_t> places;
        for (size_t i = 0; wild && i < symbols.size() && places.size() < most; ++i) {
            if (const auto* symbol = _machine.getSymbol(symbols[i]); symbol && symbol->wildable)
                places.push_back(i);
        }
        for (uint32_t wilds = 0; wilds < 1u << places.size(); ++wilds) {
            PaytableEntryVariant variant{entry, symbols};
            for (size_t i = 0; i < places.size(); ++i) {
                if (wilds >> i & 1)
                    variant.symbols[places[i]] = wild->id;
            }
            _variants.push_back(std::move(variant));
        }
    }

    bool paysMore(size_t one, size_t other) const
    {
        const int32_t pay = _machine.paytable[one]->multiplier, otherPay = _machine.paytable[other]->multiplier;
        return pay > otherPay || (pay == otherPay && one < other);
    }

    double hitsOf(PaytableEntryVariant& variant)
    {
        if (variant.hits >= 0)
            return variant.hits;
        double ways = variant.countHits(_machine, _reels);
        if (_machine.paytable[variant.entry]->match == PaytableEntry::MATCH_LEFT_TO_RIGHT) {
            for (PaytableEntryVariant& better : _variants) {
                if (paysMore(better.entry, variant.entry) && (better.contains(variant) || variant.contains(better)))
                    ways -= hitsOf(better);
            }
        }
        return variant.hits = std::max(0., ways);
    }

    const SlotMachineSpec& _machine;
    const ReelSet _reels;
    std::vector<PaytableEntryVariant> _variants;
};

}

double PaytableEntryVariant::countHits(const SlotMachineSpec& machine, const ReelSet& reels) const
{
    const std::string& match = machine.paytable[entry]->match;
    if (symbols.empty())
        return 0;
    if (match == PaytableEntry::MATCH_LEFT_TO_RIGHT) {
        double ways = 1;
        for (size_t i = 0; i < reels.size(); ++i)
            ways *= i < symbols.size() ? reels[i].countSymbols(symbols[i]) : double(reels[i].symbols.size());
        return ways;
    }
    if (match != PaytableEntry::MATCH_SCATTER)
        return 0;
    const auto rule = make<ScatterMatch>();
    const auto* symbol = machine.getSymbol(symbols.front());
    rule->symbols = {symbol ? symbol->name : ""};
    rule->counts = {int32_t(symbols.size())};
    return rule->test(reels, machine.windowHeight).front();
}

bool PaytableEntryVariant::contains(const PaytableEntryVariant& other) const
{
    return other.symbols.size() <= symbols.size() && std::equal(other.symbols.begin(), other.symbols.end(), symbols.begin());
}

double GameStats::totalPermutations(const SlotMachineSpec& machine)
{
    double ways = 1;
    for (const auto& reel : paidReels(machine))
        ways *= double(reel.symbols.size());
    return ways;
}

GameStats::Hits GameStats::payTableFrequencies(const SlotMachineSpec& machine)
{
    return Count(machine).hits();
}

double GameStats::calculateRTP(const SlotMachineSpec& machine, const Hits& hits)
{
    const double all = totalPermutations(machine);
    double pays = 0;
    for (const auto& entry : machine.paytable) {
        if (auto found = hits.find(entry.get()); found != hits.end())
            pays += found->second / all * entry->multiplier;
    }
    return pays;
}

}
