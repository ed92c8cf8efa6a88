#pragma once
#include "base/Bytes.h"
#include "display/Bitmap.h"
#include <functional>

// Makes small video files to play, with a tone when there are seconds of sound.
struct VideoFile {
    const char* format = "mp4";
    const char* codec = "libx264";
    int width = 64, height = 48, rate = 25;
    double soundSeconds = 0;
    bool beginsWithIndex = false; // an MP4 file, as content hosts have them

    Bytes write(int pictures, const std::function<void(display::Bitmap&, int)>& draw) const;
};
