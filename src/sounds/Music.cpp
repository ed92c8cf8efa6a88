#include "base/Log.h"
#include "base/Random.h"
#include "core/ProcessManager.h"
#include "sounds/BaseSoundManager.h"
#include "sounds/ListSettings.h"
#include "time/FrameClock.h"

namespace sounds {

namespace {

constexpr int levels = 4;

std::string themeMusic(int level)
{
    return "themeMusic" + std::to_string(level);
}

int loops(const dataModel::SoundLists& lists)
{
    return ListSettings::of(lists).musicRepeat ? Sound::endless : 0;
}

}

const dataModel::SoundData* BaseSoundManager::music(std::string_view id) const
{
    const Ref<dataModel::SoundData>* entry = _lists->musicList.find(id);
    return entry ? entry->get() : nullptr;
}

void BaseSoundManager::playMusic(
    const std::string& url, double volume, double fadeOutTime, bool stopAllMusic, std::string_view name)
{
    if (isSilenced())
        return;
    if (stopAllMusic)
        stopMusic();
    if (url.empty())
        return;
    const auto there = std::ranges::find(_tracks, url, &Sound::url);
    if (there != _tracks.end()) { // playing, paused or loading
        const Ref<Sound> track = *there;
        if (!_isMusicMuted)
            track->resume(loops(*_lists), bind(&BaseSoundManager::musicEnded));
        track->fadeInSound();
        return;
    }
    auto track = make<Sound>();
    track->name = name;
    track->volumeSetting = volume;
    track->fadeOutTime = fadeOutTime;
    track->setVolume(_musicVolume);
    _tracks.push_back(track);
    open(*track, url, bind([this](Sound& ready) {
        if (!_isMusicMuted)
            ready.play(0, loops(*_lists), bind(&BaseSoundManager::musicEnded));
    }),
        bind([this, url](Sound& failed) {
            logFailure("music: ", url);
            std::erase(_tracks, Ref(&failed));
            failed.stop(true);
        }));
}

void BaseSoundManager::playMusicFromList(std::string_view musicId, double volume, bool stopAllMusic)
{
    if (const dataModel::SoundData* entry = music(musicId))
        playMusic(entry->url, volume >= 0 ? volume : entry->volume, entry->fadeOutTime, stopAllMusic, musicId);
    else
        logFailure("music from music list for music ID", musicId);
}

void BaseSoundManager::musicEnded(Sound& track)
{
    if (ListSettings::of(*_lists).musicRepeat && !track.hasFailed()) {
        track.play(0, Sound::endless, bind(&BaseSoundManager::musicEnded));
        return;
    }
    const Ref<Sound> ended = &track;
    std::erase(_tracks, ended);
    ended->stop(true);
}

void BaseSoundManager::stopMusic()
{
    for (const Ref<Sound>& each : std::exchange(_tracks, {}))
        each->stop();
    _themeLevel = -1;
}

void BaseSoundManager::pauseMusic()
{
    for (const Ref<Sound>& each : _tracks)
        each->pause();
}

void BaseSoundManager::unpauseMusic()
{
    for (const Ref<Sound>& each : Sounds(_tracks))
        each->resume(loops(*_lists), bind(&BaseSoundManager::musicEnded));
}

void BaseSoundManager::muteMusic()
{
    if (std::exchange(_isMusicMuted, true))
        return;
    fadeOutMusic();
    BaseSoundManager::pauseMusic();
    pauseBackgroundFx();
}

void BaseSoundManager::unmuteMusic()
{
    if (!std::exchange(_isMusicMuted, false))
        return;
    for (const Ref<Sound>& each : _tracks) {
        if (isEligible(*each))
            each->fadeInSound();
    }
    BaseSoundManager::unpauseMusic();
    unpauseBackgroundFx();
}

void BaseSoundManager::setMusicVolume(double volume)
{
    if (volume == _musicVolume)
        return;
    if (volume == 0)
        muteMusic();
    else if (_musicVolume == 0)
        unmuteMusic();
    _musicVolume = volume;
    for (const Ref<Sound>& each : _tracks)
        each->setVolume(volume);
    if (_background)
        _background->setVolume(volume);
}

void BaseSoundManager::setMusicTrackVolume(double volume)
{
    for (const Ref<Sound>& each : _tracks)
        each->setTrackVolume(volume);
    if (_background)
        _background->setTrackVolume(volume);
}

void BaseSoundManager::setMusicRepeat(bool repeats)
{
    static_cast<ListSettings&>(*_lists).musicRepeat = repeats;
}

// Fades

bool BaseSoundManager::isEligible(const Sound& track) const
{
    return track.name.find("theme") == std::string::npos || track.name == themeMusic(_themeLevel);
}

void BaseSoundManager::fadeInMusic(double seconds, double volume)
{
    for (const Ref<Sound>& each : _tracks) {
        processes::ProcessManager::instance().removeByName("soundManger-fadeOutMusic");
        if (isEligible(*each))
            each->fadeInSound(seconds, volume);
    }
}

void BaseSoundManager::fadeOutMusic(double seconds, double volume)
{
    for (const Ref<Sound>& each : _tracks)
        each->fadeOutSound(seconds, isEligible(*each) ? volume : 0); // the other levels would be heard over the present one
}

void BaseSoundManager::duckMusic(double seconds, double volume)
{
    constexpr const char* rise = "SoundManager-fadeInSound";
    fadeOutMusic(seconds / 2, volume);
    auto& processes = processes::ProcessManager::instance();
    processes.removeByName(rise);
    processes.addNamed(rise, clock().after(seconds / 2, bind([this, seconds] { fadeInMusic(seconds / 2); })));
}

// Theme music

void BaseSoundManager::playThemeMusic(int level)
{
    if (level == _themeLevel || isSilenced())
        return;
    if (_themeLevel >= 0)
        crossFadeMusic(themeMusic(_themeLevel), themeMusic(level));
    else {
        for (int i = 0; i < levels; ++i) {
            const dataModel::SoundData* entry = music(themeMusic(i));
            if (!entry) {
                log(Level::ERROR, "Could not find themeMusic" + std::to_string(i));
                continue;
            }
            playMusicFromList(themeMusic(i), 0.7, false);
            Sound* track = getTrackBySoundId(entry->url);
            if (track && i == level)
                track->fadeInSound();
            else if (track)
                track->fadeOutSound();
        }
    }
    _themeLevel = level;
}

void BaseSoundManager::changeThemeMusic(int by)
{
    if (_themeLevel >= 0)
        playThemeMusic(std::clamp(_themeLevel + by, 0, levels - 1));
}

void BaseSoundManager::incrementThemeMusic(bool unMuted)
{
    if (unMuted)
        changeThemeMusic(1);
}

void BaseSoundManager::decrementThemeMusic(bool unMuted)
{
    if (unMuted)
        changeThemeMusic(-1);
}

void BaseSoundManager::crossFadeMusic(std::string_view currentMusicId, std::string_view nextMusicId, double seconds)
{
    const dataModel::SoundData *from = music(currentMusicId), *to = music(nextMusicId);
    Sound* current = from ? getTrackBySoundId(from->url) : nullptr;
    Sound* next = to ? getTrackBySoundId(to->url) : nullptr;
    if (!current || !next)
        return;
    current->fadeOutSound(seconds);
    next->fadeInSound(seconds, from->volume);
}

// Crowd noise

void BaseSoundManager::startBackgroundFx()
{
    const Ref<dataModel::SoundCollectionData>* crowd = _lists->soundCollections.find(BACKGROUND_FX_CODENAME);
    if (isSilenced() || isSoundMute() || !crowd || !*crowd)
        return;
    Random& random = this->random();
    const Ref<dataModel::SoundData>* picked = _lists->soundList.find((*crowd)->pickByWeight(random));
    if (!picked || !*picked)
        return;
    const double volume = (*crowd)->drawVolume(random);
    stopBackgroundFx();
    _background = make<Sound>();
    _background->volumeSetting = volume >= 0 ? volume : (*picked)->volume;
    _background->setVolume(_musicVolume);
    const std::string url = (*picked)->url;
    open(*_background, url, bind([this](Sound& ready) {
        if (_background == &ready && !isSoundMute())
            ready.play(0, 0, bind(&BaseSoundManager::backgroundEnded));
    }),
        bind([this, url] {
            logFailure("backgroundFx", url);
            stopBackgroundFx();
        }));
}

void BaseSoundManager::backgroundEnded(Sound& ended)
{
    if (ended.hasFailed()) {
        stopBackgroundFx();
        return;
    }
    ended.play(0, 0, bind(&BaseSoundManager::backgroundEnded));
    if (++_backgroundEnds >= CHANGE_BACKGROUND_FX_COUNT)
        startBackgroundFx();
}

void BaseSoundManager::stopBackgroundFx()
{
    if (const Ref<Sound> stopped = std::exchange(_background, nullptr))
        stopped->stop(true);
}

void BaseSoundManager::pauseBackgroundFx()
{
    if (_background)
        _background->pause();
}

void BaseSoundManager::unpauseBackgroundFx()
{
    if (_background)
        _background->resume(0, bind(&BaseSoundManager::backgroundEnded));
}

}
