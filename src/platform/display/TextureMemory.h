#pragma once
#include "display/Texture.h"

namespace display {

// The GPU memory of all textures, and their restoration after the GPU context was lost.
class TextureMemory {
public:
    static inline int64_t limit = int64_t(2) << 30; // in bytes
    static int64_t used();
    static uint32_t changes(); // increases whenever a texture gets or loses pixels

    // Reports that something is drawn without a texture that couldn't be created. Display then asks its listeners to free memory.
    static void lacked(const GpuError&);
    static std::optional<GpuError> takeLack();

    static void lose(); // removes the pixels of all textures
    static void restore(); // allocates all textures again, transparent or with the bitmap that they have kept
    static void tellRestored(); // calls onRestore of each texture that has lost its pixels, in order of creation
};

}
