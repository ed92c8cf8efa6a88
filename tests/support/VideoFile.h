#pragma once
#include "base/Bytes.h"
#include "display/Bitmap.h"
#include <functional>

// Makes small video files, with a tone if soundSeconds is set.
struct VideoFile {
    const char* format = "mp4";
    const char* codec = "libx264";
    int width = 64, height = 48, rate = 25;
    double soundSeconds = 0;
    bool beginsWithIndex = false; // an MP4 file that can be played while it loads

    Bytes write(int pictures, const std::function<void(display::Bitmap&, int)>& draw) const;
};
