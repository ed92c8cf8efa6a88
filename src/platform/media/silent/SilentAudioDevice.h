#pragma once
#include "media/Sound.h"

namespace media {

// Hears nothing and takes its seconds from the main loop, so every voice plays to its end on time. For tests, and whenever there
// is no device.
class SilentAudioDevice : public AudioDevice {
public:
    bool open(Mixer&) override;
    void advance(double seconds) override;

private:
    Mixer* _mixer = nullptr;
    double _samples = 0; // due, with the part of one that is left over
    std::vector<float> _block;
};

}
