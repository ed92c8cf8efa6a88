#pragma once
#include "base/Bytes.h"
#include <functional>

struct AVFormatContext;

// Makes small sound files to play.
struct SoundFile {
    const char* format = "wav"; // of the file
    const char* codec = "pcm_s16le";
    int rate = 48000;
    int channels = 2;

    Bytes write(double seconds, const std::function<double(double)>& wave) const; // time to -1..1
};

// Ends a file that was written to memory, and gives it.
Bytes finishMediaFile(AVFormatContext*);

// So many full waves a second.
std::function<double(double)> tone(double frequency, double loudness = 0.5);
