#pragma once
#include "display/Bitmap.h"
#include <vector>

namespace display {

// A gradient of colours across a box. Beyond its ends the outermost colours go on.
struct GradientFill {
    enum Type : uint8_t { Linear, Radial };
    struct Stop {
        Color color;
        double alpha = 1;
        double position = 0; // 0 to 255
    };

    Type type = Linear;
    double rotation = 1.5707963267948966; // a quarter turn: from the top to the bottom
    std::vector<Stop> stops; // sorted by position

    // Replaces the colours of a picture. Its alpha is multiplied by the gradient's. `box` is in pixels of the picture.
    void fill(Bitmap&, const Rect& box) const;
};

}
