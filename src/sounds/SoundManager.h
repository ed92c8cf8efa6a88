#pragma once
#include "sounds/BaseSoundManager.h"
#include <map>

namespace sounds {

// The sounds of one view, from its own lists. They end with the view.
class MiniSoundManager : public BaseSoundManager {
public:
    void loadSoundListFromData(const Value& sound, Filter filter) { applySoundList(sound, std::move(filter)); }
    void addSoundsToResourceBundle(resources::ResourceBundle&);

    bool silenced = false; // true while the sounds of the view's theme are loading
    void stopAllSounds() { stopAllAtOnce(); }

private:
    friend class SoundManager;
    bool isSilenced() const override { return silenced; }
    bool isKilled() const override { return _isKilled; }
    bool _isKilled = false;
};

// The sounds that all views share. Its volume and muting also apply to the managers of views.
class SoundManager : public BaseSoundManager, public ISoundManager {
public:
    static SoundManager& instance();

    Name playSoundFromList(std::string_view soundId, std::string_view category = allCategories, double volume = -1,
        Callback<> onComplete = {}) override
    {
        return BaseSoundManager::playSoundFromList(soundId, category, volume, std::move(onComplete));
    }

    void playMusic(const std::string& url, double volume = 1, double fadeOutTime = 0, bool stopAllMusic = true,
        std::string_view name = {}) override
    {
        BaseSoundManager::playMusic(url, volume, fadeOutTime, stopAllMusic, name);
    }

    // Ids are names of view classes: "LobbyView", "view::LobbyView" and "view.LobbyView" are the same. If there are several
    // managers with an id, the newest is found.
    Ref<MiniSoundManager> createMiniSoundManager(const std::string& id) override;
    MiniSoundManager* getMiniSoundManager(std::string_view id) const;
    void killMiniSoundManager(std::string_view id);
    void killMiniSoundManager(MiniSoundManager&) override;

    void muteSound(std::string_view category = allCategories) override;
    void unmuteSound(std::string_view category = allCategories) override;
    bool isSoundMute(std::string_view category = allCategories) const override;
    void setSoundVolume(double) override;
    void stopMusic() override;
    void pauseMusic() override;
    void unpauseMusic() override;
    void muteMusic() override;
    void unmuteMusic() override;
    bool isMusicMute() const override;
    void setMusicVolume(double) override;
    void setMusicTrackVolume(double) override;

private:
    template <class F> void forAll(F) const;

    struct Known {
        std::string id; // empty once another one has taken it
        Ref<MiniSoundManager> manager;
    };
    std::vector<Known> _managers;
};

}
