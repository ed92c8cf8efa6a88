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

// A sound file that any number of voices can play. Short clips are decoded at their first play, long ones while they play.
class SoundClip : public Object {
public:
    static constexpr size_t largestFile = 32 << 20;
    static constexpr size_t beginning = 128 << 10; // bytes of an arriving file that are needed to begin with it
    static Ref<SoundClip> open(MediaFile, size_t most = largestFile); // `most` is in bytes; videos may be larger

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
    std::vector<std::shared_ptr<const Samples>> _takes; // the versions of a short clip, which are played in turn
    size_t _plays = 0;
};

// A clip that is playing. It plays on when nobody holds the voice any more.
class Voice : public Object {
public:
    void setGain(double); // 0 or more
    double position() const; // in milliseconds of the present pass
    bool isPlaying() const { return _isPlaying; }
    void stop(); // onEnd isn't called any more

    Callback<VoiceEnd> onEnd;

    Voice(Ref<SoundClip>, std::shared_ptr<Track>);

private:
    friend class Mixer;
    Ref<SoundClip> _clip;
    std::shared_ptr<Track> _track;
    bool _isPlaying = true;
    bool _isHandedOver = false; // to the device's thread
};

// Mixes all voices. The 64 loudest are heard; the others go on in silence and end in time.
class Mixer {
public:
    explicit Mixer(MainLoop&);
    ~Mixer(); // must be destroyed after its device
    Mixer(const Mixer&) = delete;
    Mixer& operator=(const Mixer&) = delete;

    // Plays the clip loops + 1 times; 2147483647 means for ever. Only the first pass begins at the start time. Null if the clip
    // can't be read.
    Ref<Voice> play(Ref<SoundClip>, double startMilliseconds = 0, int loops = 0, double gain = 1);
    // Voices of a long clip whose download broke off go on with the same file, loaded again.
    void goOnWith(const Ref<SoundClip>& again, const SoundClip& brokenOff);
    double masterVolume() const;
    void setMasterVolume(double);
    void deliverEnds(); // must be called in the loop's step Results

    // Called by the device, always on the same thread. Left and right samples alternate. It never locks or allocates.
    void mix(std::span<float> stereo);
    // Called by a device without a thread of its own. Sounds are then decoded when needed, so that a stepped run repeats exactly.
    void setStepped(bool);

private:
    void decode(SoundClip&);
    void begin(Voice&);
    void feed(const Track&);

    MainLoop& _loop;
    Scope _scope;
    std::vector<Ref<Voice>> _voices;
    bool _isStepped = false;
    std::unique_ptr<Feeder> _feeder; // decodes long clips
    const std::unique_ptr<Desk> _desk; // the part that the device's thread uses
};

// An output for the mixer's sound.
class AudioDevice {
public:
    virtual ~AudioDevice() = default;
    virtual bool open(Mixer&) = 0; // false: there is none
    virtual void close() { }
    virtual void advance(double) { } // with the seconds of the frame, in the loop's step Results
    virtual bool isLost() const { return false; } // it was unplugged
    virtual bool isBack() { return false; } // true once after a device was plugged in
};

}
