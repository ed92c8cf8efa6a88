#pragma once
#include "slots/machine/ReelSparkles.h"

namespace util {
class BaseSymbol;
}

namespace view {

// Symbols that start something are lit one after the other as their reels stop, as long as enough of them can still come.
class StagedSparkles : public ReelSparkles {
public:
    struct Stage {
        const char* style; // of the light over a reel; none: this kind isn't lit
        const char* sounds; // by how many are lit, or none
        bool (*isDue)(int reel, int lit, int all); // a light, when that many lie on all reels together
        bool (*isLost)(int reel, int lit); // too few, now that this reel stands
    };
    StagedSparkles(SlotMachineView&, const Stage& freeSpins, const Stage& bonus);
    void clear() override;
    void hideAnticipation() override { } // it has nothing on the reels' frames

protected:
    // What a theme adds: the cell that is lit, and that none is any more.
    virtual void lit(display::DisplayObject& /*light*/, const util::AnticipationInfo&) { }
    virtual void unlit() { }
    virtual void lost(const Stage&) { } // too few of a kind have come
    virtual void takeAway(const Ref<display::DisplayObject>& light);

private:
    struct Lights : Stage {
        std::vector<Ref<display::DisplayObject>> shown = {};
        int count = 0;
    };
    void onAnticipation(bool isShown, int reel, bool won, const util::AnticipationCells&) override;
    void onFakeAnticipation(int reel, const util::AnticipationCells& freeSpins, const util::AnticipationCells& bonus) override;
    void follow(Lights&, int reel, const util::AnticipationCells&);
    void clear(Lights&);

    Lights _freeSpinLights, _bonusLights;
};

}
