#pragma once
#include "display/Filters.h"
#include "display/Painter.h"
#include "display/text/GradientFill.h"
#include "display/text/TextLayout.h"

namespace display {

// One step of drawing a text with effects. A gradient fills the letters between its two lists of filters. Only the last pass
// may be without one: it draws the letters themselves, in its colour if it has one, with the first list that is not empty.
struct TextPass {
    std::vector<Ref<Filter>> beforeFilters;
    std::optional<GradientFill> gradient;
    std::optional<Color> color;
    double alpha = 1;
    BlendMode blendMode = BlendMode::Auto;
    std::vector<Ref<Filter>> afterFilters;
};

struct TextEffects {
    std::vector<Ref<Filter>> filters; // of a text without passes
    std::vector<TextPass> passes;

    bool isEmpty() const { return filters.empty() && passes.empty(); }
    Margins margins() const; // how far they reach beyond the text
};

struct TextPicture {
    Bitmap bitmap;
    double scale; // its pixels per point
    Point corner; // its top left one, in the text's points; at a whole pixel
};
// Coarser than asked for when the picture would have a side of more pixels than `longest`.
TextPicture drawText(const TextLayout&, Size box, const TextEffects&, double scale, int longest = longestSide);

}
