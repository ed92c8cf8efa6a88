#include "media/sdl/SdlAudioDevice.h"
#include "base/SilentErrors.h"
#include <SDL.h>

namespace media {

SdlAudioDevice::SdlAudioDevice()
{
    // What the sound server keeps in reserve. By itself it takes 10 milliseconds, and the music crackles on a busy computer.
    SDL_setenv("PULSE_LATENCY_MSEC", "40", 0);
    SDL_setenv("PIPEWIRE_LATENCY", "1024/48000", 0); // 21 of them, where SDL 2 stands on SDL 3
    const SilentErrors silence;
    SDL_InitSubSystem(SDL_INIT_AUDIO);
    SDL_AddEventWatch(watch, this);
}

SdlAudioDevice::~SdlAudioDevice()
{
    close();
    SDL_DelEventWatch(watch, this);
    if (SDL_WasInit(SDL_INIT_AUDIO))
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool SdlAudioDevice::open(Mixer& mixer)
{
    close();
    _isBack = false;
    SDL_AudioSpec wanted{};
    wanted.freq = samplesPerSecond;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 512;
    wanted.userdata = &mixer;
    wanted.callback = [](void* mixer, uint8_t* block, int bytes) {
        static_cast<Mixer*>(mixer)->mix({reinterpret_cast<float*>(block), size_t(bytes) / sizeof(float)});
    };
    const SilentErrors silence;
    _id = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (_id == 0)
        return false;
    mixer.setStepped(false);
    SDL_PauseAudioDevice(_id, 0);
    return true;
}

void SdlAudioDevice::close()
{
    if (uint32_t id = _id.exchange(0))
        SDL_CloseAudioDevice(id);
    _isLost = false;
}

// SDL may call this on any thread.
int SdlAudioDevice::watch(void* self, SDL_Event* event)
{
    auto& device = *static_cast<SdlAudioDevice*>(self);
    if (event->type == SDL_AUDIODEVICEREMOVED && !event->adevice.iscapture && event->adevice.which == device._id)
        device._isLost = true;
    if (event->type == SDL_AUDIODEVICEADDED && !event->adevice.iscapture)
        device._isBack = true;
    return 0;
}

}
