#pragma once
#include "media/silent/SilentAudioDevice.h"

namespace media {

// Plays through a device while there is one, and goes on in silence when it is unplugged: sounds end in time either way.
class AudioOutput {
public:
    AudioOutput(Mixer&, std::unique_ptr<AudioDevice>);
    ~AudioOutput();
    void advance(double seconds); // in the loop's step Results, before Mixer::deliverEnds()
    bool isHeard() const { return _isHeard; }

private:
    void open();

    Mixer& _mixer;
    const std::unique_ptr<AudioDevice> _device;
    SilentAudioDevice _silence;
    bool _isHeard = false;
};

}
