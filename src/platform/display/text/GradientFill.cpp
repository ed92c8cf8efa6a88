#include "display/text/GradientFill.h"
#include <array>
#include <cmath>

namespace display {

namespace {

constexpr int steps = 1024;

std::array<Pixel, steps> rampOf(const std::vector<GradientFill::Stop>& stops)
{
    std::array<Pixel, steps> ramp{};
    if (stops.empty())
        return ramp;
    size_t next = 0;
    for (int step = 0; step < steps; ++step) {
        double position = step * 255. / (steps - 1);
        while (next < stops.size() && stops[next].position <= position)
            ++next;
        const GradientFill::Stop& before = stops[next ? next - 1 : 0];
        const GradientFill::Stop& after = stops[std::min(next, stops.size() - 1)];
        double length = after.position - before.position;
        double share = length > 0 ? (position - before.position) / length : 0;
        auto mix = [share](double from, double to) { return from + (to - from) * share; };
        auto channel = [&](uint8_t (Color::*part)() const) {
            return uint8_t(std::lround(mix((before.color.*part)(), (after.color.*part)())));
        };
        ramp[step] = Pixel::of(
            Color::of(channel(&Color::red), channel(&Color::green), channel(&Color::blue)), mix(before.alpha, after.alpha));
    }
    return ramp;
}

}

void GradientFill::fill(Bitmap& picture, const Rect& box) const
{
    const std::array<Pixel, steps> ramp = rampOf(stops);
    Point center{box.x + box.width / 2, box.y + box.height / 2};
    double width = std::max(box.width, 1.), height = std::max(box.height, 1.);
    double cosine = std::cos(rotation), sine = std::sin(rotation);
    for (int y = 0; y < picture.height(); ++y) {
        std::span<Pixel> row = picture.row(y);
        double down = (y + 0.5 - center.y) / height;
        for (int x = 0; x < picture.width(); ++x) {
            Pixel& pixel = row[x];
            if (!pixel.alpha)
                continue;
            double right = (x + 0.5 - center.x) / width;
            double place = type == Linear ? 0.5 + cosine * right + sine * down : 2 * std::hypot(right, down);
            const Pixel& color = ramp[int(std::clamp(place, 0., 1.) * (steps - 1) + 0.5)];
            auto cover = [alpha = pixel.alpha](uint8_t channel) { return uint8_t((channel * alpha + 127) / 255); };
            pixel = {cover(color.red), cover(color.green), cover(color.blue), cover(color.alpha)};
        }
    }
}

}
