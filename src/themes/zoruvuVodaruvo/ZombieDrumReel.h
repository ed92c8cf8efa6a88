#pragma once
#include "reels/DrumReel.h"

namespace util {

// Townspeople who are about to fall asleep still look like themselves on the reels, in a drowsy mist. Off the reels they sleep.
class ZombieDrumReel : public DrumReel {
public:
    static std::string humanOf(const Symbol&); // the name of whoever falls asleep; empty for all others
    static void describe(Describe<ZombieDrumReel>&);

private:
    Ref<display::DisplayObject> makeSymbolImage(const Symbol&, int reel, bool usePaytableImage) override;
};

}
