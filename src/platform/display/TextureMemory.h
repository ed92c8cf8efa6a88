#pragma once
#include "display/Texture.h"

namespace display {

// What the textures share: room on the GPU, and their fate when its context is lost.
class TextureMemory {
public:
    static inline int64_t limit = int64_t(2) << 30; // in bytes
    static int64_t used();
    static uint32_t changes(); // grows whenever some texture has new pixels

    // For those who go on without a texture that they could not make: whoever can free memory hears of it after the frame.
    static void lacked(const GpuError&);
    static std::optional<GpuError> takeLack();

    static void lose(); // every texture is without pixels now
    static void restore(); // storage again, transparent or with the kept bitmap
    static void tellRestored(); // onRestore of each, in order of creation
};

}
