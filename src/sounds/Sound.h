#pragma once
#include "resources/ResourceRef.h"
#include "resources/resourceTypes/SoundResource.h"
#include "time/Tween.h"
#include "wiring/Signal.h"

namespace sounds {

// A playing sound: an effect, music or the crowd's noise. Its level is the manager's volume times its own volume times that of
// its fades. Only sound managers create sounds.
class Sound : public Scoped {
public:
    using Heard = Callback<Sound&>;
    static constexpr const char *CATEGORY_ALL = "_ALL_", *GAME_SOUND_CATEGORY = "game";
    static constexpr int endless = 2147483647;

    std::string name, category = CATEGORY_ALL;
    double volumeSetting = 1; // takes effect with the next change of another volume
    double fadeOutTime = 0; // seconds from stop() to silence
    bool unloadOnComplete = true; // the manager removes it at its end
    const std::string& url() const { return _url; }

    double volume() const { return _volume * volumeSetting * _trackVolume; } // the resulting level
    void setVolume(double); // the manager's volume
    double trackVolume() const { return _trackVolume; }
    void setTrackVolume(double);

    // ".m4a" files count as loaded immediately, and are only loaded when they are played.
    void load(const std::string& url, Heard onLoadComplete, Heard onLoadFailed = {});
    void loadBundle(const std::string& url, Ref<resources::resourceTypes::SoundBundleResource>, Heard onLoadComplete,
        Heard onLoadFailed = {});

    // Plays loops + 1 times. A sound that is already playing continues with its former callback.
    void play(double startMilliseconds = 0, int loops = 0, Heard onComplete = {});
    void playFadeIn(double volume = 1, double startMilliseconds = 0, int loops = 0, Heard onComplete = {}, double seconds = 1);
    void pause(); // also drops the callback
    void resume(int loops = 0, Heard onComplete = {});
    void stop(bool immediate = false); // fades out if it is audible, then disposes of the sound
    bool isPlaying() const { return _isPlaying; }
    bool hasFailed() const { return _hasFailed; } // there was nothing to play

    // Fades never stop the sound.
    void fadeInSound(double seconds = 1, double volume = 1);
    void fadeOutSound(double seconds = 1, double volume = 0);
    void killFadeIn();
    void killFadeOut();

    BaseSignal onCompleteSignal{"Sound_onComplete"};
    static void describe(Describe<Sound>&);

protected:
    void disposing() override;

private:
    void arrived();
    void startVoice(double startMilliseconds);
    void stopVoice();
    void ended(media::VoiceEnd);
    void showLevel();
    Ref<Tween> fade(double seconds, double volume, Callback<Animation&> onComplete = {});
    static void finish(Weak<Tween>&);

    std::string _url;
    bool _isStream = false;
    resources::ResourceRef<resources::resourceTypes::SoundResource> _resource;
    Ref<resources::resourceTypes::SoundBundleResource> _bundle;
    Heard _onLoadComplete, _onComplete;

    Ref<media::Voice> _voice;
    int _loops = 0;
    double _position = -1; // position of the pause in milliseconds
    double _volume = 1, _trackVolume = 1;
    bool _isPlaying = false, _hasFailed = false;
    Weak<Tween> _fadeIn, _fadeOut;
};

}
