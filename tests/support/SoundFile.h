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

    // The wave gives a sample from -1 to 1 for a time in seconds.
    Bytes write(double seconds, const std::function<double(double)>& wave) const;
};

// Closes a media file that was written to memory, and returns its content.
Bytes finishMediaFile(AVFormatContext*);

// A sine wave; the frequency is in Hz.
std::function<double(double)> tone(double frequency, double loudness = 0.5);
