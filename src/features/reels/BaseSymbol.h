#pragma once
#include "display/Container.h"
#include "machines/Symbol.h"

namespace util {

// One symbol on a reel, in the paytable or in an animation. Its pivot is the centre of its top row.
class BaseSymbol : public display::Container {
public:
    BaseSymbol() = default;
    void show(const dataModel::spec::Symbol&, Ref<display::DisplayObject> art);

    const dataModel::spec::Symbol* spec = nullptr; // owned by the machine's spec, which outlives the symbol
    int reelIndex = 0;
    int symbolIndex = 0; // index in the strip; on drop reels the row
    int rowIndex = 0; // row in the window at the last drawing
    int symbolSetIndex = 0; // the symbol set of its picture, see ReelEngine::setSymbolSetIndex()
    int madeForReel = 0; // -1: made without a reel
    // On a fast reel the symbol is drawn with fading copies above it: a sharp picture in a new place each frame would
    // flicker.
    void setFlying(bool);
    bool isFlying() const { return _isFlying; }
    void paint(display::Painter&) override;
    static void describe(Describe<BaseSymbol>&);

private:
    bool _isFlying = false;
};

}
