#include "sounds/Sound.h"
#include "reflect/Describe.h"
#include "resources/ResourceManager.h"

namespace sounds {

using resources::ResourceManager;
using resources::resourceTypes::SoundBundleResource;
using resources::resourceTypes::SoundResource;

void Sound::disposing()
{
    stopVoice();
    _resource.reset();
    _bundle = nullptr;
    if (_fadeOut)
        _fadeOut->kill();
    Scoped::disposing();
}

// Loading

void Sound::load(const std::string& url, Heard onLoadComplete, Heard onLoadFailed)
{
    _onLoadComplete = std::move(onLoadComplete);
    _url = url;
    _isStream = url.find(".m4a") != url.npos;
    if (_isStream) {
        _onLoadComplete(*this);
        return;
    }
    _resource = ResourceManager::instance().loadResource<SoundResource>(
        url, {}, bind(&Sound::arrived), bind([this, onLoadFailed = std::move(onLoadFailed)] {
            _isPlaying = false;
            onLoadFailed(*this);
        }));
}

// The sound may have been started while it was loading.
void Sound::arrived()
{
    const Heard onLoadComplete = std::exchange(_onLoadComplete, {});
    onLoadComplete(*this);
    if (_isPlaying && !_voice && !isDisposed())
        startVoice(0);
}

void Sound::loadBundle(const std::string& url, Ref<SoundBundleResource> bundle, Heard onLoadComplete, Heard onLoadFailed)
{
    _url = url;
    if (!bundle || !bundle->hasEntry(url)) {
        onLoadFailed(*this);
        return;
    }
    _bundle = std::move(bundle);
    onLoadComplete(*this);
}

// Playing

void Sound::play(double startMilliseconds, int loops, Heard onComplete)
{
    if (_voice || isDisposed())
        return;
    _isPlaying = true;
    _hasFailed = false;
    _loops = loops;
    _onComplete = std::move(onComplete);
    if (_bundle || (_resource && _resource->isLoaded()))
        startVoice(startMilliseconds);
    else if (_isStream && !_resource)
        _resource = ResourceManager::instance().loadResource<SoundResource>(
            _url, {}, bind(&Sound::arrived), bind([this] { ended(media::VoiceEnd::Failed); }));
}

void Sound::playFadeIn(double volume, double startMilliseconds, int loops, Heard onComplete, double seconds)
{
    play(startMilliseconds, loops, std::move(onComplete));
    fadeInSound(seconds, volume);
}

void Sound::startVoice(double startMilliseconds)
{
    _voice = _bundle ? _bundle->playSound(_url, startMilliseconds, _loops, volume())
                     : _resource->playSound(startMilliseconds, _loops, volume());
    _position = -1;
    if (_voice)
        _voice->onEnd = bind(&Sound::ended);
    else // report the end, because callers wait for it
        later(0, [this] {
            if (_isPlaying && !_voice)
                ended(media::VoiceEnd::Failed);
        });
}

void Sound::ended(media::VoiceEnd end)
{
    const Ref<Sound> held = this; // the manager may release it
    _voice = nullptr;
    _isPlaying = false;
    _hasFailed = end == media::VoiceEnd::Failed;
    const Heard onComplete = _onComplete;
    onComplete(*this);
    onCompleteSignal.dispatch();
}

void Sound::stopVoice()
{
    _isPlaying = false;
    if (!_voice)
        return;
    if (!_isStream)
        _position = _voice->position();
    _voice->stop();
    _voice = nullptr;
    onCompleteSignal.removeAll();
}

void Sound::pause()
{
    _onLoadComplete = nullptr;
    stopVoice();
}

void Sound::resume(int loops, Heard onComplete)
{
    play(std::max(_position, 0.), loops, std::move(onComplete));
}

void Sound::stop(bool immediate)
{
    if (!_voice || !(fadeOutTime > 0) || immediate) {
        dispose();
        return;
    }
    killFadeOut();
    // The manager has already released the sound, so the fade keeps it alive.
    _fadeOut = fade(fadeOutTime, 0, bind([self = Ref(this)] { self->dispose(); }));
}

// Levels

void Sound::setVolume(double volume)
{
    _volume = volume;
    showLevel();
}

void Sound::setTrackVolume(double volume)
{
    _trackVolume = volume;
    showLevel();
}

void Sound::showLevel()
{
    if (_voice)
        _voice->setGain(volume());
}

Ref<Tween> Sound::fade(double seconds, double volume, Callback<Animation&> onComplete)
{
    return Tween::to(*this, seconds, {{"trackVolume", volume}}, {.onComplete = std::move(onComplete)});
}

void Sound::finish(Weak<Tween>& fade)
{
    if (const Ref<Tween> running = fade.get())
        running->complete();
    fade = nullptr;
}

void Sound::fadeInSound(double seconds, double volume)
{
    if (!(seconds > 0))
        return;
    killFadeIn();
    _fadeIn = fade(seconds, volume);
}

void Sound::fadeOutSound(double seconds, double volume)
{
    if (!(seconds > 0))
        return;
    if (const Ref<Tween> running = _fadeOut.get())
        running->kill(); // where it is: its end would cut the sound off
    _fadeOut = fade(seconds, volume);
}

void Sound::killFadeIn()
{
    finish(_fadeIn);
}

void Sound::killFadeOut()
{
    finish(_fadeOut);
}

void Sound::describe(Describe<Sound>& c)
{
    c.property<&Sound::trackVolume, &Sound::setTrackVolume>();
}

}
