#include "media/silent/SilentAudioDevice.h"

namespace media {

bool SilentAudioDevice::open(Mixer& mixer)
{
    _mixer = &mixer;
    _mixer->setStepped(true);
    _block.resize(2 * 512);
    return true;
}

void SilentAudioDevice::advance(double seconds)
{
    _samples += seconds * samplesPerSecond;
    // The tolerance is for rounding errors, which would make a sound end one frame late.
    while (size_t due = size_t(std::max(0., _samples + 1e-3))) {
        size_t count = std::min(due, _block.size() / 2);
        _mixer->mix(std::span(_block).first(count * 2));
        _samples -= double(count);
    }
}

}
