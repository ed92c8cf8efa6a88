#pragma once
#include "media/Sound.h"
#include "media/ffmpeg/Decoder.h"
#include <array>
#include <span>
#include <vector>

struct SwrContext;

namespace media {

// Reads any sound file as 16-bit stereo. Left and right samples alternate.
class SampleReader {
public:
    explicit SampleReader(MediaFile); // DataError if it isn't a sound, or is beyond the limits
    ~SampleReader();

    double seconds() const { return _decoder->seconds(); } // as given in the file
    size_t place() const { return _decoder->place(); }
    size_t missing() const { return _decoder->missing(); }
    void seek(double seconds);
    void repeat(); // once more from the beginning, without a gap
    // Fills the block; fewer samples come only at the end of the file.
    size_t read(std::span<int16_t>);
    void finish(); // makes the last samples readable, which the converter holds back until more follow

private:
    void convert(const AVFrame&);
    void append(const uint8_t** input, int count);

    const MediaFile _file;
    std::unique_ptr<Decoder> _decoder;
    SwrContext* _converter = nullptr;
    std::array<int, 3> _format{}; // the input format of the converter
    std::vector<int16_t> _ready;
    size_t _taken = 0; // how much of _ready was read
    double _skipUntil = 0; // seconds
    int64_t _passed = 0; // samples of this pass
};

}
