#pragma once
#include "animations/BaseAnimation.h"

namespace animations {

// One chip after the other flies from or to the dealer.
class ChipAnimation : public BaseAnimation {
public:
    Value chipStack; // an object with the images of its "chips", or these; the lowest one first
    double startX = 0, startY = 0, endX = 0, endY = 0;
    int width = 0, height = 0, yOffset = 0; // of a chip, and from one to the next
    std::string moveEase = "Quad.easeOut";

    static void describe(Describe<ChipAnimation>&);

protected:
    std::vector<Ref<display::DisplayObject>> chips() const;
    void fly(Timeline&, display::DisplayObject& chip, double toY, double toAlpha) const;
};

class WinChipsAnimation : public ChipAnimation {
    void build() override;
};

class LoseChipsAnimation : public ChipAnimation {
    void build() override;
};

}
