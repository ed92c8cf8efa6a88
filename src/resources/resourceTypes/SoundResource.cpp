#include "resources/resourceTypes/SoundResource.h"

namespace resources::resourceTypes {

Ref<media::Voice> SoundResource::playSound(double startMilliseconds, int loops, double gain) const
{
    return _sound && _mixer ? _mixer->play(_sound, startMilliseconds, loops, gain) : nullptr;
}

void SoundResource::initContent(const Contents& contents)
{
    if (!_sound || !_sound->isOf(contents[0])) {
        const Ref<media::SoundClip> begun = std::exchange(_sound, media::SoundClip::open(contents[0]));
        if (begun && _mixer)
            _mixer->goOnWith(_sound, *begun);
    }
    confirmLoaded();
}

void SoundResource::watch(net::Load& load)
{
    if (isUrgent())
        listen(load.progressed, [this, &load] { begin(load); });
}

void SoundResource::begin(const net::Load& load)
{
    const std::shared_ptr<const Inflow>& coming = load.coming();
    if (_sound || !coming || load.httpStatus() != 200 || coming->come() < media::SoundClip::beginning || _tried.lock() == coming)
        return;
    _tried = coming;
    Ref<media::SoundClip> sound = media::SoundClip::open(coming);
    if (sound->failed() || !sound->isLong())
        return;
    _sound = std::move(sound);
    confirmBegun();
}

void SoundResource::disposing()
{
    _sound = nullptr;
    BaseResource::disposing();
}

Ref<media::Voice> SoundBundleResource::playSound(std::string_view url, double startMilliseconds, int loops, double gain)
{
    if (!_mixer || !hasEntry(url))
        return nullptr;
    Ref<media::SoundClip>& sound = _sounds[std::string(url)];
    if (!sound)
        sound = media::SoundClip::open(getDataBundleEntry(url));
    return _mixer->play(sound, startMilliseconds, loops, gain);
}

void SoundBundleResource::disposing()
{
    _sounds.clear();
    DataBundleResource::disposing();
}

}
