#pragma once

namespace util {

// Tells how much the GPU can hold, by filling it with textures for a moment. Measure only when no game is running.
struct VramUtils {
    static double maxVramMpx(); // in millions of pixels, with one decimal; measured once
    static void reset(); // measures again the next time
};

}
