#pragma once
#include "media/Sound.h"
#include "resources/resourceTypes/DataBundleResource.h"

namespace resources::resourceTypes {

// A sound or a piece of music. A long one can be played before the whole file has arrived.
class SoundResource : public BaseResource {
public:
    const Ref<media::SoundClip>& sound() const { return _sound; }
    size_t debugMemUsage() const override { return _sound ? _sound->bytes() : 0; }
    // Null if there is no mixer or no sound.
    Ref<media::Voice> playSound(double startMilliseconds = 0, int loops = 0, double gain = 1) const;

protected:
    void initContent(const Contents&) override;
    void watch(net::Load&) override;
    void disposing() override;

private:
    void begin(const net::Load&);

    Ref<media::SoundClip> _sound;
    std::weak_ptr<const Inflow> _tried;
    InjectOptional<media::Mixer> _mixer;
};

// The sounds of one theme, by address. Each is decoded when it is first played.
class SoundBundleResource : public DataBundleResource {
public:
    bool hasEntry(std::string_view url) const { return dataBundle() && dataBundle()->hasEntry(url); }
    Ref<media::Voice> playSound(std::string_view url, double startMilliseconds = 0, int loops = 0, double gain = 1);

protected:
    void disposing() override;

private:
    std::map<std::string, Ref<media::SoundClip>, std::less<>> _sounds;
    InjectOptional<media::Mixer> _mixer;
};

}
