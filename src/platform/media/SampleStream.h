#pragma once
#include "media/ffmpeg/SampleReader.h"
#include <atomic>
#include <mutex>

namespace media {

// A long clip while it plays: one thread decodes it half a second ahead, another one takes the samples.
class SampleStream {
public:
    SampleStream(MediaFile, double startSeconds, int64_t passes);

    void fill(); // decodes more; may be called on any thread but the device's
    void goOnWith(MediaFile); // the same file, loaded again; on the same threads
    bool isComplete() const { return _isComplete; }

    // For the device's thread: the decoded samples that lie in one piece, with left and right alternating.
    std::span<const int16_t> ready() const;
    void take(size_t samples);
    bool isOver() const { return _isComplete && _taken == _written; }
    bool hasFailed() const { return _hasFailed; }

    double position() const; // of the samples taken so far, in seconds of the present pass

private:
    static constexpr int64_t room = 1 << 16; // samples
    static constexpr int64_t ahead = samplesPerSecond / 2;

    void write(std::span<const int16_t>);
    void endPass();
    void reopen(size_t needed);
    bool canGoOn() const;

    std::mutex _filling;
    MediaFile _file;
    std::unique_ptr<SampleReader> _reader;
    int64_t _passes;
    int64_t _passBegan = 0; // the value of _written at that time
    const double _start;
    double _from; // seconds, where the next reader begins
    size_t _needed = 0; // bytes of the file that must have arrived before reading goes on

    std::vector<int16_t> _ring;
    std::atomic<int64_t> _written = 0, _taken = 0; // samples since the beginning
    std::atomic<int64_t> _firstPass = -1, _pass = -1; // their lengths, once known
    std::atomic<bool> _isComplete = false, _hasFailed = false;
};

}
