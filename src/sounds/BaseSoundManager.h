#pragma once
#include "sounds/ISoundManager.h"
#include "sounds/Sound.h"
#include "sounds/dataModel/SoundData.h"
#include <set>

namespace resources {
class ResourceBundle;
}

namespace sounds {

// Plays effects and music by the ids of its sound lists. Each effect belongs to a category, by which it can be muted. Functions
// that play an effect return a name, with which it can be stopped or changed.
class BaseSoundManager : public Scoped {
public:
    using Name = std::optional<std::string>; // nullopt: nothing was started
    using SoundBundle = resources::resourceTypes::SoundBundleResource;

    // Lists

    void loadSoundList(const std::string& url);
    using Filter = std::function<std::string(std::string_view)>;
    // replaces the lists that the data contain; their texts are passed through the filter
    void applySoundList(const Value& lists, Filter = {});
    const dataModel::SoundLists& lists() const { return *_lists; }
    // Loads the file of an effect with the bundle, after everything else in it.
    void addSoundToResourceBundle(std::string_view soundId, resources::ResourceBundle&) const;
    void addSoundBundleResource(SoundBundle&); // sounds are searched in all bundles, in the order in which they were added
    int getSoundPriority(std::string_view ids) const; // the lowest priority of several ids separated by "|"

    // Effects. onComplete is called when an effect has played to its end or its file is broken, but not if it is muted or
    // missing, or was paused or stopped.

    // `sound` is an id, a collection or the path of a file.
    Name play(std::string_view sound, std::string_view category = allCategories, double volume = -1, Callback<> onComplete = {});
    Name playSoundFromList(
        std::string_view soundId, std::string_view category = allCategories, double volume = -1, Callback<> onComplete = {});
    Name playLoopSoundFromList(
        std::string_view soundId, std::string_view category = allCategories, double volume = -1, Callback<> onComplete = {});
    Name playSoundFromCollection(
        std::string_view collectionId, std::string_view category = allCategories, Callback<> onComplete = {});
    Name playSound(const std::string& url, std::string_view name = {}, std::string_view category = allCategories,
        double volume = 1, Callback<> onComplete = {}, double fadeOutTime = 0);
    Name playLoopSound(const std::string& url, std::string_view name = {}, std::string_view category = allCategories,
        double volume = 1, Callback<> onComplete = {}, double fadeOutTime = 0);

    void stopSoundBySoundId(std::string_view soundId); // the oldest one that is playing
    void stopSoundCollection(std::string_view collectionId); // one of each of its effects
    void pauseSoundBySoundId(std::string_view soundId, bool pauses = true);
    void setVolume(std::string_view sound, double volume); // of all sounds with that name
    void fadeOutTrack(std::string_view track = {}, double seconds = 1); // all effects with that name; they go on in silence

    virtual void muteSound(std::string_view category = allCategories); // ends the category's playing sounds
    virtual void unmuteSound(std::string_view category = allCategories);
    virtual bool isSoundMute(std::string_view category = allCategories) const;
    double soundVolume() const { return _soundVolume; }
    virtual void setSoundVolume(double); // 0 mutes
    double masterVolume() const; // of the whole game
    void setMasterVolume(double);

    // Music

    static constexpr int THEME_MUSIC_BASE = 0, THEME_MUSIC_LOW = 1, THEME_MUSIC_MEDIUM = 2, THEME_MUSIC_HIGH = 3;
    void playMusic(
        const std::string& url, double volume = 1, double fadeOutTime = 0, bool stopAllMusic = true, std::string_view name = {});
    void playMusicFromList(std::string_view musicId, double volume = -1, bool stopAllMusic = true);
    virtual void stopMusic();
    virtual void pauseMusic();
    virtual void unpauseMusic();
    virtual void muteMusic();
    virtual void unmuteMusic();
    virtual bool isMusicMute() const { return _isMusicMuted; }
    double musicVolume() const { return _musicVolume; }
    virtual void setMusicVolume(double); // 0 mutes
    virtual void setMusicTrackVolume(double); // the level that fades change; set immediately
    void setMusicRepeat(bool repeats); // for music that starts or ends from now on

    void fadeInMusic(double seconds = 1, double volume = 1); // also cancels the process "soundManger-fadeOutMusic"
    void fadeOutMusic(double seconds = 1, double volume = 0);
    void duckMusic(double seconds = 1, double volume = 0); // fades down and up again

    // The four levels of a machine's music play at the same time, but only one of them is audible.
    void playThemeMusic(int level);
    void incrementThemeMusic(bool unMuted = true);
    void decrementThemeMusic(bool unMuted = true);
    void crossFadeMusic(std::string_view currentMusicId, std::string_view nextMusicId, double seconds = 1);

    // Background noise of the crowd, which changes from time to time.
    static constexpr const char* BACKGROUND_FX_CODENAME = "crowdNoiseSounds";
    void startBackgroundFx();
    void stopBackgroundFx();
    void pauseBackgroundFx();
    void unpauseBackgroundFx();

    Sound* getTrackBySoundId(std::string_view url) const; // searches music first

protected:
    BaseSoundManager();
    void disposing() override;
    virtual bool isSilenced() const { return false; } // starts nothing, but reports success
    const std::set<std::string, std::less<>>& mutedCategories() const { return _muted; }
    virtual bool isKilled() const { return false; } // its view has left the stage
    void stopAllAtOnce();
    static void addTo(resources::ResourceBundle&, const std::string& id, const dataModel::SoundData&);

private:
    using Sounds = std::vector<Ref<Sound>>;
    static constexpr int CHANGE_BACKGROUND_FX_COUNT = 5;

    static void logFailure(std::string_view what, std::string_view which);
    Name playListed(std::string_view soundId, std::string_view category, double volume, Callback<> onComplete, int loops);
    Name start(const std::string& url, std::string_view name, std::string_view category, double volume, Callback<> onComplete,
        double fadeOutTime, int loops);
    bool hasJustBegun(const std::string& url); // in this frame
    void begin(Sound&, int loops);
    void drop(Sound&);
    void open(Sound&, const std::string& url, Sound::Heard ready, Sound::Heard failed);
    template <class F> Call callLater(const char* name, double seconds, F function);
    template <class F> void forEach(std::string_view name, F) const;
    Sound* find(std::string_view name) const;

    void musicEnded(Sound&);
    bool isEligible(const Sound&) const; // whether it should be audible; the other theme levels aren't
    const dataModel::SoundData* music(std::string_view id) const;
    void changeThemeMusic(int by);
    void backgroundEnded(Sound&);

    Ref<dataModel::SoundLists> _lists;
    resources::ResourceRef<resources::resourceTypes::BaseResource> _listResource;
    std::vector<Ref<SoundBundle>> _bundles;

    std::vector<std::string> _justBegun; // files of effects started in this frame
    Sounds _effects; // in the order in which they were started
    std::set<std::string, std::less<>> _muted; // categories
    double _soundVolume = 1;

    Sounds _tracks;
    bool _isMusicMuted = false;
    double _musicVolume = 1;
    int _themeLevel = -1;
    Ref<Sound> _background;
    int _backgroundEnds = 0;
};

}
