#pragma once
#include "display/Quad.h"
#include "display/QuadBatch.h"
#include "display/Texture.h"

namespace display {
class Display;
}

namespace util {

// What views and textures share when they draw.
struct GraphicsUtil {
    enum class LineEnd { Auto, Vertical, Horizontal }; // at right angles to the line, or as the name says
    struct Stroke {
        Color color;
        double weight;
        double alpha = 1;
        display::BlendMode blendMode = display::BlendMode::Auto;
    };
    // Both draw into the batch.
    static void line(display::QuadBatch&, Point start, Point end, const Stroke&, LineEnd = LineEnd::Auto);
    static void box(display::QuadBatch&, const Rect&, const Stroke&); // its outline

    static Ref<display::Texture> createBackgroundBlur(display::Display&); // the whole screen, small enough to look blurred

    static constexpr double downsample = 0.65; // of the size of all textures, once the GPU was short of memory
    static inline bool useDownsample = false; // until the game ends
    // For all who could not make a texture: when the GPU is out of memory, all textures are loaded again, smaller.
    static void lowMemoryCheck(const display::GpuError&);
};

}
