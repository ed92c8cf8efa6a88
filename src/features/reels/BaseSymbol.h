#pragma once
#include "display/Container.h"
#include "machines/Symbol.h"

namespace util {

// A symbol as it is seen: on a reel, in the paytable, or in an animation. It is placed by the middle of its top row.
class BaseSymbol : public display::Container {
public:
    BaseSymbol() = default;
    void show(const dataModel::spec::Symbol&, Ref<display::DisplayObject> art);

    const dataModel::spec::Symbol* spec = nullptr; // of the machine, which lives longer
    int reelIndex = 0;
    int symbolIndex = 0; // in the strip of a drum, or its row on drop reels
    int rowIndex = 0; // in the window when it was last drawn
    int symbolSetIndex = 0; // whose art it wears
    int madeForReel = 0; // -1: for none
    // Flies past on a fast reel: drawn with a wake above it, since a sharp picture in a new place each frame flickers.
    void setFlying(bool);
    bool isFlying() const { return _isFlying; }
    void paint(display::Painter&) override;
    static void describe(Describe<BaseSymbol>&);

private:
    bool _isFlying = false;
};

}
