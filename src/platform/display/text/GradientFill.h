#pragma once
#include "display/Bitmap.h"
#include <vector>

namespace display {

// Colours that run through a box. The end colours go on beyond the ends.
struct GradientFill {
    enum Type : uint8_t { Linear, Radial };
    struct Stop {
        Color color;
        double alpha = 1;
        double position = 0; // 0 to 255
    };

    Type type = Linear;
    double rotation = 1.5707963267948966; // a quarter turn: from the top to the bottom
    std::vector<Stop> stops; // from the first position to the last

    // Fills the shapes of a picture: they keep their alpha and lose their colours. `box` is in pixels of the picture.
    void fill(Bitmap&, const Rect& box) const;
};

}
