#include "media/AudioOutput.h"

namespace media {

namespace {
constexpr double patience = 5; // seconds between two tries to open a device: nobody tells when a sound server has started again
}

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
    _sinceTry = 0;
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
    _sinceTry += seconds;
    if (_isHeard ? _device->isLost() : _device->isBack() || _sinceTry > patience)
        open();
    if (_isHeard)
        _device->advance(seconds);
    else
        _silence.advance(seconds);
}

}
