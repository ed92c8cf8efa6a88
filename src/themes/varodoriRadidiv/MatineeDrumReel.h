#pragma once
#include "reels/DrumReel.h"

namespace util {

// Stops on what the strips show, before the projector has turned it. In free spins the chosen figure and the diver in film light
// are drawn in each other's place.
class MatineeDrumReel : public DrumReel {
public:
    std::string swapWildSymbolImageName; // "Major3Wild"; empty: none is chosen
    void stop(const ReelStop&) override;
    static void describe(Describe<MatineeDrumReel>&);

private:
    const Symbol& drawnFor(const Symbol&) const override;
};

}
