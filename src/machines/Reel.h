#pragma once
#include "machines/Symbol.h"

namespace util {
class XORShift;
}

namespace dataModel::spec {

// A strip of symbols on a drum: below its last one stands its first. It has at least one.
class Reel {
public:
    explicit Reel(std::vector<const Symbol*> symbols)
        : symbols(std::move(symbols))
    {
    }
    std::vector<const Symbol*> symbols; // from the top down; they belong to the machine's spec

    double makeValidReelIndex(double position) const; // within the strip, its fraction kept
    const Symbol& getSymbol(double position) const { return *symbols[size_t(makeValidReelIndex(position))]; }
    // Which row of a tall symbol, or which part of one drawn in parts, stands there; the top is 0.
    int getTallSymbolSegmentIndex(int index) const;
    int countSymbolsByName(std::string_view) const;
    void shuffle(util::XORShift&);
};

using ReelSet = std::vector<Reel>; // from the left

}
