#pragma once
#include "display/Filters.h"
#include "display/Painter.h"
#include "display/text/GradientFill.h"
#include "display/text/TextLayout.h"

namespace display {

// One layer of a text with effects. With a gradient, the letters get beforeFilters, then the gradient, then afterFilters. Without
// one only the last pass is drawn: the letters in `color` or their own colours, with the first list of filters that isn't empty.
struct TextPass {
    std::vector<Ref<Filter>> beforeFilters;
    std::optional<GradientFill> gradient;
    std::optional<Color> color;
    double alpha = 1;
    BlendMode blendMode = BlendMode::Auto;
    std::vector<Ref<Filter>> afterFilters;
};

struct TextEffects {
    std::vector<Ref<Filter>> filters; // used if there are no passes
    std::vector<TextPass> passes;

    bool isEmpty() const { return filters.empty() && passes.empty(); }
    Margins margins() const; // how far the effects reach beyond the text
};

struct TextPicture {
    Bitmap bitmap;
    double scale; // its pixels per point
    Point corner; // the top left corner in the text's points; on a whole pixel
};
// If a side would have more than `longest` pixels, or the whole more than a screen shows, the scale is reduced.
TextPicture drawText(const TextLayout&, Size box, const TextEffects&, double scale, int longest = longestSide);

}
