#pragma once
#include "sounds/ISoundManager.h"
#include "sounds/Sound.h"
#include "sounds/dataModel/SoundData.h"
#include <set>

namespace resources {
class ResourceBundle;
}

namespace sounds {

// Plays effects and music by the ids of its lists. An effect belongs to a category, by which it is muted; the names that plays
// give back are for stopping and changing it.
class BaseSoundManager : public Scoped {
public:
    using Name = std::optional<std::string>; // none: nothing was started
    using SoundBundle = resources::resourceTypes::SoundBundleResource;

    // Lists

    void loadSoundList(const std::string& url);
    using Filter = std::function<std::string(std::string_view)>;
    void applySoundList(const Value& lists, Filter = {}); // those that it brings replace the old ones; their texts go through
    const dataModel::SoundLists& lists() const { return *_lists; }
    void addSoundBundleResource(SoundBundle&); // searched for each sound, in order of adding
    int getSoundPriority(std::string_view ids) const; // the least of those between "|"

    // Effects. onComplete runs when one has played to its end, and never for one that did not start or was cut short.

    // An id, a collection or a file's path.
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

    void stopSoundBySoundId(std::string_view soundId); // the one that was started first
    void pauseSoundBySoundId(std::string_view soundId, bool pauses = true);
    void setVolume(std::string_view sound, double volume); // of all with that name

    virtual void muteSound(std::string_view category = allCategories); // for good: what plays ends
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
    virtual void setMusicTrackVolume(double); // the level of all fades, at once

    void fadeInMusic(double seconds = 1, double volume = 1); // and a fade-out that waits does not come
    void fadeOutMusic(double seconds = 1, double volume = 0);
    void duckMusic(double seconds = 1, double volume = 0); // down and up again

    // The four levels of a machine's music play together, and one of them is heard.
    void playThemeMusic(int level);
    void incrementThemeMusic(bool unMuted = true);
    void decrementThemeMusic(bool unMuted = true);
    void crossFadeMusic(std::string_view currentMusicId, std::string_view nextMusicId, double seconds = 1);

    // The noise of the crowd: another one every now and then.
    static constexpr const char* BACKGROUND_FX_CODENAME = "crowdNoiseSounds";
    void startBackgroundFx();
    void stopBackgroundFx();
    void pauseBackgroundFx();
    void unpauseBackgroundFx();

    Sound* getTrackBySoundId(std::string_view url) const; // music first

protected:
    BaseSoundManager();
    void disposing() override;
    virtual bool isSilenced() const { return false; } // it starts nothing, and says that it did
    const std::set<std::string, std::less<>>& mutedCategories() const { return _muted; }
    virtual bool isKilled() const { return false; } // its view has gone
    void stopAllAtOnce();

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
    bool isEligible(const Sound&) const; // to be heard now: the other theme levels are not
    const dataModel::SoundData* music(std::string_view id) const;
    void changeThemeMusic(int by);
    void backgroundEnded(Sound&);

    Ref<dataModel::SoundLists> _lists;
    resources::ResourceRef<resources::resourceTypes::BaseResource> _listResource;
    std::vector<Ref<SoundBundle>> _bundles;

    std::vector<std::string> _justBegun; // the files of this frame's effects
    Sounds _effects; // in order of their starts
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
