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

// A paytable entry with wilds at some of the places where they may replace the symbol.
struct Variant {
    size_t entry;
    std::vector<int32_t> symbols;
    double hits = -1; // not counted yet

    bool beginsWith(const Variant& other) const
    {
        return other.symbols.size() <= symbols.size() && std::equal(other.symbols.begin(), other.symbols.end(), symbols.begin());
    }
};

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
        for (Variant& variant : _variants)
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
            Variant variant{entry, symbols};
            for (size_t i = 0; i < places.size(); ++i) {
                if (wilds >> i & 1)
                    variant.symbols[places[i]] = wild->id;
            }
            _variants.push_back(std::move(variant));
        }
    }

    // The number of ways in which the reels can stop so that the variant matches, including those where a better one matches too.
    double waysOf(const Variant& variant) const
    {
        const bool isScatter = _machine.paytable[variant.entry]->match == PaytableEntry::MATCH_SCATTER;
        if (variant.symbols.empty()
            || (!isScatter && _machine.paytable[variant.entry]->match != PaytableEntry::MATCH_LEFT_TO_RIGHT))
            return 0;
        const Ref<BaseMatch> rule = isScatter ? Ref<BaseMatch>(make<ScatterMatch>()) : Ref<BaseMatch>(make<SequenceMatch>());
        rule->counts = {int32_t(variant.symbols.size())};
        for (int32_t id : variant.symbols) {
            const auto* symbol = _machine.getSymbol(id);
            rule->symbols.push_back(symbol ? symbol->name : "");
        }
        if (isScatter)
            rule->symbols.resize(1);
        return rule->test(_reels, _machine.windowHeight).front();
    }

    bool paysMore(size_t one, size_t other) const
    {
        const int32_t pay = _machine.paytable[one]->multiplier, otherPay = _machine.paytable[other]->multiplier;
        return pay > otherPay || (pay == otherPay && one < other);
    }

    double hitsOf(Variant& variant)
    {
        if (variant.hits >= 0)
            return variant.hits;
        double ways = waysOf(variant);
        if (_machine.paytable[variant.entry]->match == PaytableEntry::MATCH_LEFT_TO_RIGHT) {
            for (Variant& better : _variants) {
                if (paysMore(better.entry, variant.entry) && (better.beginsWith(variant) || variant.beginsWith(better)))
                    ways -= hitsOf(better);
            }
        }
        return variant.hits = std::max(0., ways);
    }

    const SlotMachineSpec& _machine;
    const ReelSet _reels;
    std::vector<Variant> _variants;
};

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
