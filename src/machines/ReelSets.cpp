#include "machines/ReelSets.h"
#include "core/MathUtil.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

namespace {

// Places each symbol as often as `counts` says, with about the same distance between its places.
std::vector<std::string> spread(const Dictionary<std::string, std::vector<int32_t>>& counts, size_t reel, util::XORShift& random)
{
    struct Share {
        const std::string* name;
        int64_t count, due;
    };
    std::vector<Share> shares;
    int64_t length = 0;
    for (const auto& [name, each] : counts) {
        const int32_t count = reel < each.size() ? std::clamp(each[reel], 0, 1000) : 0;
        length += count;
        if (count > 0)
            shares.push_back({&name, count, 0});
    }
    util::VectorUtil::shuffle(shares, random);
    for (size_t i = 0; i < shares.size(); ++i)
        shares[i].due = int64_t(i) * length;

    const int64_t turn = int64_t(shares.size()) * length;
    std::vector<std::string> strip;
    while (int64_t(strip.size()) < length) {
        for (Share& share : shares) {
            share.due += share.count * int64_t(shares.size());
            if (share.due >= turn) {
                share.due -= turn;
                strip.push_back(*share.name);
            }
        }
    }
    return strip;
}

}

Strips GeneratedReelSet::getReelSymbols(util::XORShift& random) const
{
    for (size_t reel = _strips.size(); reel < numReels(); ++reel)
        _strips.push_back(spread(reelSymbols, reel, random));
    return _strips;
}

size_t SpinTypeReelSets::numReels() const
{
    auto* paid = sets.find("BET");
    return paid && *paid ? (*paid)->numReels() : 0;
}

Strips SpinTypeReelSets::getReelSymbols(util::XORShift& random) const
{
    auto* paid = sets.find("BET");
    return paid && *paid ? (*paid)->getReelSymbols(random) : Strips();
}

std::vector<Strips> SpinTypeReelSets::getReels(util::XORShift& random) const
{
    std::vector<Strips> all;
    for (const char* type : {"BET", "FREE", "SOCIAL"}) {
        if (auto* set = sets.find(type); set && *set)
            all.push_back((*set)->getReelSymbols(random));
    }
    return all;
}

Strips WeightedReelSet::getReelSymbols(util::XORShift&) const
{
    Strips names;
    for (const auto& strip : strips)
        names.push_back(strip->symbols);
    return names;
}

const ReelSetProvider* WeightedReelSets::first() const
{
    return sets.empty() ? nullptr : sets.front()->element.get();
}

size_t WeightedReelSets::numReels() const
{
    return first() ? first()->numReels() : 0;
}

Strips WeightedReelSets::getReelSymbols(util::XORShift& random) const
{
    return first() ? first()->getReelSymbols(random) : Strips();
}

void ReelSetProvider::describe(Describe<ReelSetProvider>& c)
{
    c.field<&ReelSetProvider::name>();
}

void DesignedReelSet::describe(Describe<DesignedReelSet>& c)
{
    c.base<ReelSetProvider>();
    c.field<&DesignedReelSet::reelSymbolNames>();
}

void GeneratedReelSet::describe(Describe<GeneratedReelSet>& c)
{
    c.base<ReelSetProvider>();
    c.field<&GeneratedReelSet::reelSymbols>();
}

void SpinTypeReelSets::describe(Describe<SpinTypeReelSets>& c)
{
    c.base<ReelSetProvider>();
    c.field<&SpinTypeReelSets::sets>().family("dataModel.spec");
}

void WeightedReelStripDefinition::describe(Describe<WeightedReelStripDefinition>& c)
{
    c.fields<&WeightedReelStripDefinition::symbols, &WeightedReelStripDefinition::weights>();
}

void WeightedReelSet::describe(Describe<WeightedReelSet>& c)
{
    c.base<ReelSetProvider>();
    c.field<&WeightedReelSet::strips>();
}

void WeightedReelElement::describe(Describe<WeightedReelElement>& c)
{
    c.field<&WeightedReelElement::weight>();
    c.field<&WeightedReelElement::element>().family("dataModel.spec");
}

void WeightedReelSets::describe(Describe<WeightedReelSets>& c)
{
    c.base<ReelSetProvider>();
    c.field<&WeightedReelSets::sets>();
}

}
