#pragma once
#include "slots/classic/ClassicWinDisplay.h"

namespace view {

// Line by line from the beginning, with one sound for each.
class FamilyWinDisplay : public ClassicWinDisplay {
public:
    explicit FamilyWinDisplay(SlotMachineView& view)
        : ClassicWinDisplay(view)
    {
        _flashPaylineDelay = 0;
    }
    void clearPaylineHighlights() override;

protected:
    void onPaylineAnimationStart(const Turn&, bool isFirstTime) override;
    void animateWinningSymbols(const Turn&, bool isFirstTime) override;
    void playHighlightSound(const Turn&, bool isFirstTime) override;

private:
    std::vector<Ref<display::DisplayObject>> _wildHighlights; // around wilds, at machines that have a style for it
};

}
