#include "ui/controls/support/Gradient.h"
#include "base/Numbers.h"
#include "display/Image.h"
#include "reflect/Describe.h"
#include <algorithm>

namespace ui::controls::support {

display::GradientFill Gradient::fill() const
{
    const size_t count = std::min<size_t>(std::max({colors.size(), alphas.size(), ratios.size()}), 64);
    std::vector<double> positions = ratios;
    if (positions.size() < count) {
        const double last = positions.empty() ? 255 : positions.back();
        if (!positions.empty())
            positions.pop_back();
        if (positions.empty())
            positions.push_back(0);
        const double from = positions.back(), step = (last - from) / double(count - positions.size());
        for (int i = 1; positions.size() < count; ++i)
            positions.push_back(roundHalfUp(from + step * i));
    }
    const bool areShares = std::ranges::all_of(positions, [](double position) { return position <= 1; });

    display::GradientFill fill{.type = fillType == "radial" ? display::GradientFill::Radial : display::GradientFill::Linear,
        .rotation = rotation,
        .stops = {}};
    for (size_t i = 0; i < count; ++i) {
        fill.stops.push_back({.color = colors.empty() ? Color() : colors[std::min(i, colors.size() - 1)],
            .alpha = alphas.empty() ? 1 : alphas[std::min(i, alphas.size() - 1)],
            .position = areShares ? positions[i] * 255 : positions[i]});
    }
    return fill;
}

Ref<display::Image> Gradient::createGradientBox(double width, double height) const
{
    display::Bitmap colors(std::max(1, int(std::ceil(width))), std::max(1, int(std::ceil(height))));
    colors.fill(0xFFFFFF);
    fill().fill(colors, {0, 0, width, height});
    auto box = make<display::Image>(display::Texture::fromBitmap(colors, {.keepBitmap = true}));
    box->setWidth(width);
    box->setHeight(height);
    return box;
}

void Gradient::describe(Describe<Gradient>& c)
{
    using T = Gradient;
    c.fields<&T::fillType, &T::rotation, &T::colors, &T::alphas, &T::ratios>();
}

}
