#pragma once
#include "media/Ring.h"
#include "media/SampleStream.h"

namespace media {

// A decoded short clip: left and right samples alternate.
struct Samples {
    std::vector<int16_t> stereo;
    int64_t count() const { return int64_t(stereo.size() / 2); }
};

// A volume that changes in small steps, because jumps are audible as clicks.
class Level {
public:
    explicit Level(float level)
        : _now(level)
        , _goal(level)
    {
    }
    void aim(float goal, float samples)
    {
        if (goal == _goal)
            return;
        _goal = goal;
        _step = std::abs(goal - _now) / samples;
    }
    void jump() { _now = _goal; }
    bool isSteady() const { return _now == _goal; }
    float now() const { return _now; }
    float next()
    {
        _now = _now < _goal ? std::min(_now + _step, _goal) : std::max(_now - _step, _goal);
        return _now;
    }

private:
    float _now, _goal, _step = 0;
};

// The data of a voice that the game's thread and the device's thread share.
struct Track {
    // Set before the device's thread gets the track.
    std::shared_ptr<const Samples> samples; // either this or `stream`
    std::shared_ptr<SampleStream> stream;
    double start = 0; // seconds
    int64_t passes = 1;

    std::atomic<float> gain = 1;
    std::atomic<bool> isStopped = false;
    std::atomic<int64_t> at = 0; // position in the present pass of a short clip

    // Only used by the device's thread.
    Track* next = nullptr;
    bool isOver = false;
    bool hasBegun = false;
    Level level{0};
    VoiceEnd end = VoiceEnd::Finished;
};

// The part of the mixer that runs on the device's thread. It never locks and never allocates memory.
class Desk {
public:
    Ring<Track*, 256> begun, ended;
    std::atomic<float> volume = 1;
    std::atomic<bool> isStepped = false;

    void mix(std::span<float> stereo);

private:
    // If there are too many voices: the smallest gain that is heard, and how many of the voices with exactly this gain are heard.
    struct Limit {
        float gain = -1;
        int places = 0;
    };

    void takeNew();
    Limit findLimit() const;
    void play(Track&, std::span<float> stereo, float goal);
    std::span<const int16_t> ready(Track&) const;
    void take(Track&, size_t samples) const;
    void giveBackEnded();

    Track* _tracks = nullptr; // in order of their starts
    Track** _last = &_tracks;
    Level _level{1};
};

}
