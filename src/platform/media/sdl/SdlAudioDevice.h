#pragma once
#include "media/Sound.h"
#include <atomic>

union SDL_Event;

namespace media {

// The machine's sound device.
class SdlAudioDevice : public AudioDevice {
public:
    SdlAudioDevice();
    ~SdlAudioDevice() override;
    bool open(Mixer&) override;
    void close() override;
    bool isLost() const override { return _isLost; }
    bool isBack() override { return _isBack.exchange(false); }
    uint32_t id() const { return _id; } // SDL's number of the device

private:
    static int watch(void* self, SDL_Event*);

    std::atomic<uint32_t> _id = 0;
    std::atomic<bool> _isLost = false, _isBack = false;
};

}
