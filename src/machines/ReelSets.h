#pragma once
#include "base/Dictionary.h"
#include "base/Numbers.h"
#include "base/Object.h"
#include <string>
#include <vector>

namespace util {
class XORShift;
}

namespace dataModel::spec {

using Strips = std::vector<std::vector<std::string>>; // the names of the symbols on each reel, from the top down

// A machine's reels as the server describes them. The server draws the results; the client only shows turning reels.
struct ReelSetProvider : Record {
    std::string name;
    virtual size_t numReels() const = 0;
    virtual Strips getReelSymbols(util::XORShift&) const = 0; // for paid spins
    // The sets of reels: the first for paid spins, the second for free spins if they have their own.
    virtual std::vector<Strips> getReels(util::XORShift& random) const { return {getReelSymbols(random)}; }
    static void describe(Describe<ReelSetProvider>&);
};

struct DesignedReelSet : ReelSetProvider {
    Strips reelSymbolNames;
    size_t numReels() const override { return reelSymbolNames.size(); }
    Strips getReelSymbols(util::XORShift&) const override { return reelSymbolNames; }
    static void describe(Describe<DesignedReelSet>&);
};

// Gives only the number of each symbol on each reel. The strips are generated once, in random order with even distances.
struct GeneratedReelSet : ReelSetProvider {
    Dictionary<std::string, std::vector<int32_t>> reelSymbols;
    size_t numReels() const override { return reelSymbols.isEmpty() ? 0 : reelSymbols.begin()->value.size(); }
    Strips getReelSymbols(util::XORShift&) const override;
    static void describe(Describe<GeneratedReelSet>&);

private:
    mutable Strips _strips;
};

struct SpinTypeReelSets : ReelSetProvider {
    Dictionary<std::string, Ref<const ReelSetProvider>> sets; // "BET", "FREE", "SOCIAL"; free spins show the second there is
    size_t numReels() const override;
    Strips getReelSymbols(util::XORShift&) const override;
    std::vector<Strips> getReels(util::XORShift&) const override;
    static void describe(Describe<SpinTypeReelSets>&);
};

struct WeightedReelStripDefinition : Record {
    std::vector<std::string> symbols;
    std::vector<double> weights; // by symbol; only the server draws with them
    static void describe(Describe<WeightedReelStripDefinition>&);
};

struct WeightedReelSet : ReelSetProvider {
    std::vector<Ref<const WeightedReelStripDefinition>> strips;
    size_t numReels() const override { return strips.size(); }
    Strips getReelSymbols(util::XORShift&) const override;
    static void describe(Describe<WeightedReelSet>&);
};

struct WeightedReelElement : Record {
    double weight = unset;
    Ref<const ReelSetProvider> element;
    static void describe(Describe<WeightedReelElement>&);
};

// The server chooses one of several sets for each spin; the client shows the first.
struct WeightedReelSets : ReelSetProvider {
    std::vector<Ref<const WeightedReelElement>> sets;
    size_t numReels() const override;
    Strips getReelSymbols(util::XORShift&) const override;
    static void describe(Describe<WeightedReelSets>&);

private:
    const ReelSetProvider* first() const;
};

}
