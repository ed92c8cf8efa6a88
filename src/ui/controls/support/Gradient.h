#pragma once
#include "base/Geometry.h"
#include "base/Object.h"
#include "display/text/GradientFill.h"
#include <vector>

namespace display {
class Image;
}

namespace ui::controls::support {

// A colour gradient for text, as layouts describe it. The longest list determines the number of colours. Shorter lists of
// colours and alphas repeat their last entry; missing ratios are spread evenly before the last one.
class Gradient : public Object {
public:
    std::string fillType = "linear"; // or "radial"
    double rotation = 1.5707963267948966; // from the top to the bottom
    std::vector<Color> colors{0xFFFFFF, 0};
    std::vector<double> alphas{1, 1};
    std::vector<double> ratios{0, 255}; // 0 to 255, or all between 0 and 1

    display::GradientFill fill() const;
    Ref<display::Image> createGradientBox(double width, double height) const; // a rectangle of these colours
    static void describe(Describe<Gradient>&);
};

}
