#include "app/Sound.h"
#include "Kernel.h"
#include "media/AudioOutput.h"
#include "media/sdl/SdlAudioDevice.h"

namespace app {

namespace {

std::unique_ptr<media::AudioDevice> openDevice(bool isSilent)
{
    if (isSilent)
        return std::make_unique<media::SilentAudioDevice>();
    return std::make_unique<media::SdlAudioDevice>();
}

class Sound : public Scoped {
public:
    Sound(Kernel& kernel, bool isSilent)
        : mixer(kernel.loop)
        , _output(mixer, openDevice(isSilent))
    {
        kernel.loop.on(MainLoop::Results, bind([this](const Frame& frame) {
            // Not in the first frame of a rest, in which the volume still goes down.
            _output.rest(mainLoop().isResting && frame.elapsed == 0);
            _output.advance(frame.elapsed);
            mixer.deliverEnds();
        }));
    }

    media::Mixer mixer;

private:
    media::AudioOutput _output; // declared after the mixer, so that it is destroyed first
};

}

void installSound(Kernel& kernel, bool isSilent)
{
    auto sound = make<Sound>(kernel, isSilent);
    kernel.injector.share(sound->mixer);
    kernel.injector.value<Ref<Scoped>>(sound, "sound");
}

}
