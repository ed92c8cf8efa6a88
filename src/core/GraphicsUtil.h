#pragma once
#include "display/Image.h"
#include "display/Quad.h"
#include "display/QuadBatch.h"
#include "display/Texture.h"

namespace display {
class Display;
}

namespace util {

// Drawing functions shared by views and textures, and what helps when the GPU has no memory left.
struct GraphicsUtil {
    enum class LineEnd { Auto, Vertical, Horizontal }; // how the ends are cut. Auto: at right angles to the line
    struct Stroke {
        Color color;
        double weight;
        double alpha = 1;
        display::BlendMode blendMode = display::BlendMode::Auto;
    };
    // These two draw into the batch.
    static void line(display::QuadBatch&, Point start, Point end, const Stroke&, LineEnd = LineEnd::Auto);
    static void box(display::QuadBatch&, const Rect&, const Stroke&); // only the outline

    static Ref<display::Image> createImage(Ref<display::Texture>, display::Smoothing = display::Smoothing::None);
    // a picture of the whole screen, so small that it looks blurred when enlarged
    static Ref<display::Texture> createBackgroundBlur(display::Display&);

    static constexpr double downsample = 0.65; // scale of all textures after the GPU ran out of memory
    static inline bool useDownsample = false; // stays true until the game ends
    // Call this when a texture couldn't be created. If the GPU is out of memory, all textures are loaded again at a smaller
    // scale.
    static void lowMemoryCheck(const display::GpuError&);

    // Drops the GPU's context after a moment, to try out how the game restores its pictures.
    static void disposeGLContext();
    static inline int glContextDisposalCount = 0;
};

}
