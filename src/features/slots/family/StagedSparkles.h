#pragma once
#include "slots/machine/ReelSparkles.h"

namespace util {
class BaseSymbol;
}

namespace view {

// Lights symbols that may start a feature, one after the other as their reels stop, as long as enough of them can still come.
class StagedSparkles : public ReelSparkles {
public:
    struct Stage {
        const char* style; // of the light over a reel; null: no lights for this feature
        const char* sounds; // the number of lights is appended to this name; null: no sound
        // True: light this reel. `lit`: lights so far; `all`: symbols in the whole result.
        bool (*isDue)(int reel, int lit, int all);
        bool (*isLost)(int reel, int lit); // true: with this reel stopped, too few symbols can come, and the lights go off
    };
    StagedSparkles(SlotMachineView&, const Stage& freeSpins, const Stage& bonus);
    void clear() override;
    void hideAnticipation() override { } // these lights aren't on the reels' frames

protected:
    // For themes: a symbol's light has appeared; all lights have been removed.
    virtual void lit(display::DisplayObject& /*light*/, const util::AnticipationInfo&) { }
    virtual void unlit() { }
    virtual void lost(const Stage&) { } // too few symbols have come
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
