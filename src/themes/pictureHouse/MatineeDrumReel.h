#pragma once
#include "reels/DrumReel.h"

namespace util {

// Stops on the window before the projector has changed it; the view shows the change afterwards. On the strips for free spins the
// diver is the wild figure: if the player has chosen another one, the pictures of the two are exchanged.
class MatineeDrumReel : public DrumReel {
public:
    std::string swapWildSymbolImageName; // like "Major3Wild"; empty: no figure is chosen
    void stop(const ReelStop&) override;
    static void describe(Describe<MatineeDrumReel>&);

private:
    const Symbol& drawnFor(const Symbol&) const override;
};

}
