#pragma once
#include "base/Object.h"
#include "base/Scope.h"
#include "media/MediaFile.h"
#include <memory>
#include <span>
#include <vector>

class MainLoop;

namespace media {

struct Samples;
struct Track;
class Desk;
class Feeder;

inline constexpr int samplesPerSecond = 48000;

enum class VoiceEnd { Finished, Failed };

// One sound file; any number of voices play it. Short ones are decoded whole at their first play, long ones while they sound.
class SoundClip : public Object {
public:
    static constexpr size_t largestFile = 32 << 20;
    static constexpr size_t beginning = 128 << 10; // bytes of a file that is still on its way, to begin with
    static Ref<SoundClip> open(MediaFile, size_t most = largestFile); // videos may be larger

    bool canPlay() const { return !_failed; }
    bool failed() const { return _failed; }
    double seconds() const { return _seconds; }
    size_t bytes() const { return _file.size(); }
    bool isLong() const { return _isLong; } // only these can play before the whole file has come
    bool isOf(const Bytes& file) const { return _file.data() == file.data(); }

    SoundClip(MediaFile, size_t most);

private:
    friend class Mixer;

    const MediaFile _file;
    double _seconds = 0;
    bool _failed = false;
    bool _isLong = false;
    bool _isDecoding = false;
    std::vector<std::shared_ptr<const Samples>> _takes; // of a short one: heard in turn
    size_t _plays = 0;
};

// A clip that is playing. It goes on when its handle is let go.
class Voice : public Object {
public:
    void setGain(double); // 0 or more
    double position() const; // milliseconds within the present pass
    bool isPlaying() const { return _isPlaying; }
    void stop(); // onEnd never runs afterwards

    Callback<VoiceEnd> onEnd;

    Voice(Ref<SoundClip>, std::shared_ptr<Track>);

private:
    friend class Mixer;
    Ref<SoundClip> _clip;
    std::shared_ptr<Track> _track;
    bool _isPlaying = true;
    bool _isHandedOver = false; // to the device's thread
};

// Puts all voices together. The 64 loudest are heard; the others run on in silence and end in time.
class Mixer {
public:
    explicit Mixer(MainLoop&);
    ~Mixer(); // after its device
    Mixer(const Mixer&) = delete;
    Mixer& operator=(const Mixer&) = delete;

    // The clip sounds loops + 1 times; 2147483647 is for ever. Only the first pass begins at the start position. None for a clip
    // that cannot be read.
    Ref<Voice> play(Ref<SoundClip>, double startMilliseconds = 0, int loops = 0, double gain = 1);
    double masterVolume() const;
    void setMasterVolume(double);
    void deliverEnds(); // in the loop's step Results

    // By the device, from any one thread: left and right in turn. Takes no lock and no memory.
    void mix(std::span<float> stereo);
    // By a device without a thread of its own: everything is decoded when it is needed, so a stepped run repeats exactly.
    void setStepped(bool);

private:
    void decode(SoundClip&);
    void begin(Voice&);
    void feed(const Track&);

    MainLoop& _loop;
    Scope _scope;
    std::vector<Ref<Voice>> _voices;
    bool _isStepped = false;
    std::unique_ptr<Feeder> _feeder; // decodes the long ones
    const std::unique_ptr<Desk> _desk; // what the device's thread sees
};

// Where the sound goes.
class AudioDevice {
public:
    virtual ~AudioDevice() = default;
    virtual bool open(Mixer&) = 0; // false: there is none
    virtual void close() { }
    virtual void advance(double) { } // the seconds of the frame, in the loop's step Results
    virtual bool isLost() const { return false; } // unplugged
    virtual bool isBack() { return false; } // since the last time one was asked for
};

}
