#pragma once
#include "base/Dictionary.h"
#include "base/Object.h"
#include <string>
#include <vector>

namespace util {
class XORShift;
}

namespace dataModel::spec {

using Strips = std::vector<std::vector<std::string>>; // the symbols' names on each reel, from the top down

// The reels of a machine as the server writes them. Only the server draws from them; here they turn.
struct ReelSetProvider : Record {
    virtual size_t numReels() const = 0;
    virtual Strips getReelSymbols(util::XORShift&) const = 0; // of paid spins
    // Machines whose free spins have strips of their own give them in the second place.
    virtual std::vector<Strips> getReels(util::XORShift& random) const { return {getReelSymbols(random)}; }
    static void describe(Describe<ReelSetProvider>&);
};

struct DesignedReelSet : ReelSetProvider {
    Strips reelSymbolNames;
    size_t numReels() const override { return reelSymbolNames.size(); }
    Strips getReelSymbols(util::XORShift&) const override { return reelSymbolNames; }
    static void describe(Describe<DesignedReelSet>&);
};

// Says only how often each symbol stands on each reel. They are spread evenly, once, by chance.
struct GeneratedReelSet : ReelSetProvider {
    Dictionary<std::string, std::vector<int32_t>> reelSymbols;
    size_t numReels() const override { return reelSymbols.isEmpty() ? 0 : reelSymbols.begin()->value.size(); }
    Strips getReelSymbols(util::XORShift&) const override;
    static void describe(Describe<GeneratedReelSet>&);

private:
    mutable Strips _strips;
};

struct SpinTypeReelSets : ReelSetProvider {
    Dictionary<std::string, Ref<const ReelSetProvider>> sets; // "BET", "FREE", "SOCIAL"
    size_t numReels() const override;
    Strips getReelSymbols(util::XORShift&) const override;
    std::vector<Strips> getReels(util::XORShift&) const override;
    static void describe(Describe<SpinTypeReelSets>&);
};

struct WeightedReelStripDefinition : Record {
    std::vector<std::string> symbols; // how likely each is, only the server knows
    static void describe(Describe<WeightedReelStripDefinition>&);
};

struct WeightedReelSet : ReelSetProvider {
    std::vector<Ref<const WeightedReelStripDefinition>> strips;
    size_t numReels() const override { return strips.size(); }
    Strips getReelSymbols(util::XORShift&) const override;
    static void describe(Describe<WeightedReelSet>&);
};

struct WeightedReelElement : Record {
    Ref<const ReelSetProvider> element;
    static void describe(Describe<WeightedReelElement>&);
};

// The server chooses among several; the first is shown.
struct WeightedReelSets : ReelSetProvider {
    std::vector<Ref<const WeightedReelElement>> sets;
    size_t numReels() const override;
    Strips getReelSymbols(util::XORShift&) const override;
    static void describe(Describe<WeightedReelSets>&);

private:
    const ReelSetProvider* first() const;
};

}
