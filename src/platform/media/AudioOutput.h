#pragma once
#include "media/silent/SilentAudioDevice.h"

namespace media {

// Plays the mixer's sound through a device. Without one, or after it was unplugged, sounds go on in silence and end in time.
class AudioOutput {
public:
    AudioOutput(Mixer&, std::unique_ptr<AudioDevice>);
    ~AudioOutput();
    void advance(double seconds); // in the loop's step Results, before Mixer::deliverEnds()
    void rest(bool); // while it rests, the device is closed, and all sounds wait
    bool isHeard() const { return _isHeard; }

private:
    void open();

    Mixer& _mixer;
    const std::unique_ptr<AudioDevice> _device;
    SilentAudioDevice _silence;
    bool _isHeard = false, _isResting = false;
    double _sinceTry = 0; // seconds
};

}
