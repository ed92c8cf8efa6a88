#pragma once
#include "resources/ResourceRef.h"
#include "resources/resourceTypes/SoundResource.h"
#include "time/Tween.h"
#include "wiring/Signal.h"

namespace sounds {

// One playing sound: an effect, a piece of music or the noise of the crowd. Its level is the manager's volume times its own
// times that of its fades. Only sound managers make it.
class Sound : public Scoped {
public:
    using Heard = Callback<Sound&>;
    static constexpr const char *CATEGORY_ALL = "_ALL_", *GAME_SOUND_CATEGORY = "game";
    static constexpr int endless = 2147483647;

    std::string name, category = CATEGORY_ALL;
    double volumeSetting = 1; // heard from the next change of one of the others on
    double fadeOutTime = 0; // seconds from stop() to silence
    bool unloadOnComplete = true; // the manager drops it at its end
    const std::string& url() const { return _url; }

    double volume() const { return _volume * volumeSetting * _trackVolume; } // as it is heard
    void setVolume(double); // the manager's
    double trackVolume() const { return _trackVolume; }
    void setTrackVolume(double);

    // An ".m4a" counts as ready at once and comes when it is played.
    void load(const std::string& url, Heard onLoadComplete, Heard onLoadFailed = {});
    void loadBundle(const std::string& url, Ref<resources::resourceTypes::SoundBundleResource>, Heard onLoadComplete,
        Heard onLoadFailed = {});

    // It sounds loops + 1 times. One that plays already goes on, with whom it had to tell.
    void play(double startMilliseconds = 0, int loops = 0, Heard onComplete = {});
    void pause(); // whoever waits for its end does not hear of it any more
    void resume(int loops = 0, Heard onComplete = {});
    void stop(bool immediate = false); // fades out, if it is heard, and is disposed of
    bool isPlaying() const { return _isPlaying; }
    bool hasFailed() const { return _hasFailed; } // there was nothing to be heard

    // A fade never stops it.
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
    double _position = -1; // where it was paused, in milliseconds
    double _volume = 1, _trackVolume = 1;
    bool _isPlaying = false, _hasFailed = false;
    Weak<Tween> _fadeIn, _fadeOut;
};

}
