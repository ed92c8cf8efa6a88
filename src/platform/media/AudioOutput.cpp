#include "media/AudioOutput.h"

namespace media {

AudioOutput::AudioOutput(Mixer& mixer, std::unique_ptr<AudioDevice> device)
    : _mixer(mixer)
    , _device(std::move(device))
{
    open();
}

AudioOutput::~AudioOutput()
{
    _device->close();
}

void AudioOutput::open()
{
    _device->close();
    _isHeard = !_isResting && _device->open(_mixer);
    if (!_isHeard)
        _silence.open(_mixer);
}

void AudioOutput::rest(bool rests)
{
    if (std::exchange(_isResting, rests) != rests)
        open();
}

void AudioOutput::advance(double seconds)
{
    if (_isResting)
        return;
    if (_isHeard ? _device->isLost() : _device->isBack())
        open();
    if (_isHeard)
        _device->advance(seconds);
    else
        _silence.advance(seconds);
}

}
