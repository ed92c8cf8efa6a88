#pragma once
#include "slots/classic/ClassicWinDisplay.h"

namespace view {

// Shows wins line by line, without a pause for the total win before, and with one sound for each line.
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
    // Frames around wild symbols, at machines whose layout has a style for them.
    std::vector<Ref<display::DisplayObject>> _wildHighlights;
};

}
