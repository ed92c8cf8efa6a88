#pragma once
#include "reels/DrumReel.h"

namespace util {

// Each cell is a reel of its own. The layout places them: child n of the reels' container is the container of reel n.
class MultipleDrumReel : public DrumReel {
public:
    bool isGrid() const override { return true; }
    BaseSymbol* getVisibleSymbolDisplayObject(int reel, int /*row*/) const override
    {
        return DrumReel::getVisibleSymbolDisplayObject(reel, 0);
    }
    static void describe(Describe<MultipleDrumReel>&);

private:
    display::Container& getClipContainer(int reelSet, int reel) const override;
    double windowOffset(int /*reel*/) const override { return 0; }
    void setSymbolPosition(BaseSymbol&, Point at, int reel) override;
    void findSymbolNames() override;
};

}
