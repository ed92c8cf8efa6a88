#pragma once
#include "base/Geometry.h"
#include "base/Object.h"
#include "display/text/GradientFill.h"
#include <vector>

namespace ui::controls::support {

// Colours that run through the letters of a text, as layouts write them. The longest list says how many there are; the others go
// on with their last entry, and positions are spread up to the last one.
class Gradient : public Object {
public:
    std::string fillType = "linear"; // or "radial"
    double rotation = 1.5707963267948966; // from the top to the bottom
    std::vector<Color> colors{0xFFFFFF, 0};
    std::vector<double> alphas{1, 1};
    std::vector<double> ratios{0, 255}; // or all between 0 and 1

    display::GradientFill fill() const;
    static void describe(Describe<Gradient>&);
};

}
