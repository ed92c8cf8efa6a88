#pragma once
#include "animations/BaseAnimation.h"

namespace animations {

// The chips fly from or to the dealer, one after the other.
class ChipAnimation : public BaseAnimation {
public:
    Value chipStack; // a list of images, or an object with such a list in "chips"; lowest chip first
    double startX = 0, startY = 0, endX = 0, endY = 0;
    int width = 0, height = 0, yOffset = 0; // size of a chip, and distance to the next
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
