#pragma once
#include "machines/Symbol.h"

namespace util {
class XORShift;
}

namespace dataModel::spec {

// A reel strip. It is a ring: the first symbol follows the last. Only those of a DungeonSlotMachineSpec have no symbols.
class Reel {
public:
    explicit Reel(std::vector<const Symbol*> symbols)
        : symbols(std::move(symbols))
    {
    }
    std::vector<const Symbol*> symbols; // from the top down; owned by the machine's spec

    double makeValidReelIndex(double position) const; // wrapped to the strip's length, with its fraction
    const Symbol& getSymbol(double position) const { return *symbols[size_t(makeValidReelIndex(position))]; }
    // Which row of a tall symbol is at this index; 0 is the top. Always 0 for symbols drawn in parts, because each part is a
    // symbol.
    static int getTallSymbolSegmentIndex(const std::vector<const Symbol*>& strip, int index);
    int countSymbolsByName(std::string_view) const;
    int countSymbols(int32_t id) const;
    std::vector<int32_t> getSymbolIds() const; // in the order of the strip
    int indexOfSymbolName(std::string_view, int start = 0) const; // -1: none from there on
    void shuffle(util::XORShift&);
};

using ReelSet = std::vector<Reel>; // from left to right

}
