#pragma once
#include "reels/DrumReel.h"

namespace util {

// Reels with playing cards.
class BJSlotsReel : public DrumReel {
public:
    static void describe(Describe<BJSlotsReel>&);
};

}
