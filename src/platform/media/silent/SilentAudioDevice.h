#pragma once
#include "media/Sound.h"

namespace media {

// Plays nothing, but advances all voices with the time of the main loop, so that they end in time. For tests, and if there is no
// device.
class SilentAudioDevice : public AudioDevice {
public:
    bool open(Mixer&) override;
    void advance(double seconds) override;

private:
    Mixer* _mixer = nullptr;
    double _samples = 0; // due samples, including a fraction
    std::vector<float> _block;
};

}
