#pragma once
#include "reels/DrumReel.h"

namespace util {

// On the reels, people who will fall asleep are drawn awake, in a drowsy mist. Without a reel (-1) they are drawn asleep.
class ZombieDrumReel : public DrumReel {
public:
    static std::string humanOf(const Symbol&); // name of the symbol of the same person awake; empty for other symbols
    static void describe(Describe<ZombieDrumReel>&);

private:
    Ref<display::DisplayObject> makeSymbolImage(const Symbol&, int reel, bool usePaytableImage) override;
};

}
