#include "sounds/BaseSoundManager.h"
#include "base/KernelParts.h"
#include "base/Log.h"
#include "base/Random.h"
#include "core/ProcessManager.h"
#include "core/Serialization.h"
#include "media/Sound.h"
#include "reflect/Describe.h"
#include "resources/ResourceBundle.h"
#include "resources/resourceTypes/DataResource.h"
#include "sounds/ListSettings.h"
#include "sounds/Presses.h"
#include "sounds/SoundManager.h"
#include "time/FrameClock.h"
#include "wiring/Injector.h"
#include <limits>

namespace sounds {

using dataModel::SoundCollectionData;
using dataModel::SoundData;
using resources::ResourceManager;
using resources::resourceTypes::JSONResource;

BaseSoundManager::BaseSoundManager()
    : _lists(make<ListSettings>())
{
}

void BaseSoundManager::disposing()
{
    stopAllAtOnce();
    _listResource.reset();
    _bundles.clear();
    Scoped::disposing();
}

void BaseSoundManager::logFailure(std::string_view what, std::string_view which)
{
    log(Level::ERROR, "SoundManager::Failed to load " + std::string(what) + " " + std::string(which));
}

// Lists

void BaseSoundManager::loadSoundList(const std::string& url)
{
    _listResource = ResourceManager::instance().loadResource<JSONResource>(url, {.ttl = 0}, bind([this](JSONResource& resource) {
        log(Level::DEBUG, "DEBUG - SoundManager::SoundList finished loading...");
        applySoundList(resource.data());
        later(0, [this] { _listResource.reset(); });
    }),
        bind([](JSONResource& resource) {
            logFailure("sound list", resource.urls().empty() ? std::string() : resource.urls().front());
        }));
}

void BaseSoundManager::applySoundList(const Value& lists, Filter filter)
{
    util::Serialization serialization(util::Serialization::Lenient, &random());
    serialization.hooks.text = std::move(filter);
    serialization.copyFields(lists, *_lists);
    for (const auto& [id, entry] : lists["soundList"].entries()) {
        if (entry.isNone()) // a sound that is silent on purpose isn't missing
            _lists->soundList[std::string(std::string_view(id))] = nullptr;
    }

    auto& settings = static_cast<ListSettings&>(*_lists);
    auto pass = [this](std::optional<double>& volume, void (BaseSoundManager::*set)(double)) {
        if (const auto given = std::exchange(volume, {}))
            (this->*set)(*given);
    };
    pass(settings.soundVolume, &BaseSoundManager::setSoundVolume);
    pass(settings.masterVolume, &BaseSoundManager::setMasterVolume);
    pass(settings.musicVolume, &BaseSoundManager::setMusicVolume);
    pass(settings.musicTrackVolume, &BaseSoundManager::setMusicTrackVolume);
    if (auto* ofView = dynamic_cast<MiniSoundManager*>(this); ofView && settings.silenced)
        ofView->silenced = *std::exchange(settings.silenced, {});
}

void ListSettings::describe(Describe<ListSettings>& c)
{
    using T = ListSettings;
    c.base<dataModel::SoundLists>();
    c.fields<&T::musicRepeat, &T::soundVolume, &T::masterVolume, &T::musicVolume, &T::musicTrackVolume, &T::silenced>();
}

void BaseSoundManager::addTo(resources::ResourceBundle& bundle, const std::string& id, const SoundData& sound)
{
    if (sound.url.find(".m4a") == std::string::npos) // those are loaded when they are played
        bundle.addResource<resources::resourceTypes::SoundResource>(id, sound.url, {.priority = net::Priority::Low});
}

void BaseSoundManager::addSoundToResourceBundle(std::string_view soundId, resources::ResourceBundle& bundle) const
{
    const Ref<SoundData>* sound = _lists->soundList.find(soundId);
    if (!sound)
        logFailure("sound from sound list for sound ID", soundId);
    else if (*sound)
        addTo(bundle, std::string(soundId), **sound);
}

void BaseSoundManager::addSoundBundleResource(SoundBundle& bundle)
{
    _bundles.push_back(&bundle);
}

int BaseSoundManager::getSoundPriority(std::string_view ids) const
{
    int least = std::numeric_limits<int>::max();
    for (size_t begin = 0; begin <= ids.size();) {
        const size_t end = std::min(ids.find('|', begin), ids.size());
        const std::string_view id = ids.substr(begin, end - begin);
        if (const auto* sound = _lists->soundList.find(id); sound && *sound)
            least = std::min(least, (*sound)->priority);
        else if (const auto* collection = _lists->soundCollections.find(id); collection && *collection)
            least = std::min(least, (*collection)->priority);
        begin = end + 1;
    }
    return least;
}

// Starting effects

BaseSoundManager::Name BaseSoundManager::play(
    std::string_view sound, std::string_view category, double volume, Callback<> onComplete)
{
    log(Level::DEBUG, "PLaying: " + std::string(sound));
    if (sound.find('/', 1) != sound.npos)
        return playSound(std::string(sound), {}, category, volume > 0 ? volume : 1, std::move(onComplete));
    if (_lists->soundList.has(sound))
        return playSoundFromList(sound, category, volume, std::move(onComplete));
    return playSoundFromCollection(sound, category, std::move(onComplete));
}

BaseSoundManager::Name BaseSoundManager::playSoundFromList(
    std::string_view soundId, std::string_view category, double volume, Callback<> onComplete)
{
    return playListed(soundId, category, volume, std::move(onComplete), 0);
}

BaseSoundManager::Name BaseSoundManager::playLoopSoundFromList(
    std::string_view soundId, std::string_view category, double volume, Callback<> onComplete)
{
    return playListed(soundId, category, volume, std::move(onComplete), Sound::endless);
}

// Uses the game's main clock and keeps the manager alive until then, because the view may be removed before.
template <class F> Call BaseSoundManager::callLater(const char* name, double seconds, F function)
{
    return processes::ProcessManager::instance().addNamed(
        name, clock().after(seconds, bind([kept = Ref(this), function = std::move(function)]() mutable { function(); })));
}

BaseSoundManager::Name BaseSoundManager::playListed(
    std::string_view soundId, std::string_view category, double volume, Callback<> onComplete, int loops)
{
    if (isSoundMute(category) || soundId.empty())
        return {};
    if (_lists->soundList.isEmpty()) {
        log(Level::DEBUG, "WARNING SoundManager::SoundList has not finished loading");
        return {};
    }
    const std::string id(soundId);
    const Ref<SoundData>* entry = _lists->soundList.find(soundId);
    if (!entry)
        logFailure("sound from sound list for sound ID", soundId);
    if (!entry || !*entry)
        return id;
    const SoundData& sound = **entry;
    const double level = volume >= 0 ? volume : sound.volume;
    if (sound.delay > 0)
        callLater("SoundManager-playSound", sound.delay,
            [this, id, url = sound.url, category = std::string(category), level, onComplete = std::move(onComplete),
                fadeOutTime = sound.fadeOutTime, loops] { start(url, id, category, level, onComplete, fadeOutTime, loops); });
    else
        start(sound.url, id, category, level, std::move(onComplete), sound.fadeOutTime, loops);
    return id;
}

BaseSoundManager::Name BaseSoundManager::playSoundFromCollection(
    std::string_view collectionId, std::string_view category, Callback<> onComplete)
{
    const Ref<SoundCollectionData>* collection = _lists->soundCollections.find(collectionId);
    if (!collection || !*collection)
        return {};
    Random& random = this->random();
    const std::string picked = (*collection)->pick(random);
    if (picked.empty())
        return {};
    const double volume = (*collection)->drawVolume(random);
    if (const double delay = (*collection)->delay; delay > 0)
        callLater("SoundManager-playSoundFromList", delay,
            [this, picked, category = std::string(category), volume, onComplete = std::move(onComplete)] {
                playListed(picked, category, volume, onComplete, 0);
            });
    else
        playListed(picked, category, volume, std::move(onComplete), 0);
    return picked;
}

BaseSoundManager::Name BaseSoundManager::playSound(const std::string& url, std::string_view name, std::string_view category,
    double volume, Callback<> onComplete, double fadeOutTime)
{
    return start(url, name, category, volume, std::move(onComplete), fadeOutTime, 0);
}

BaseSoundManager::Name BaseSoundManager::playLoopSound(const std::string& url, std::string_view name, std::string_view category,
    double volume, Callback<> onComplete, double fadeOutTime)
{
    return start(url, name, category, volume, std::move(onComplete), fadeOutTime, Sound::endless);
}

BaseSoundManager::Name BaseSoundManager::start(const std::string& url, std::string_view name, std::string_view category,
    double volume, Callback<> onComplete, double fadeOutTime, int loops)
{
    if (isSilenced())
        return std::string(name);
    // Endless sounds can't be stopped any more after the view is removed.
    if (url.empty() || isSoundMute(category) || (isKilled() && loops == Sound::endless))
        return {};
    Presses::answered();
    auto sound = make<Sound>();
    sound->name = name;
    sound->category = category;
    // the same effect twice in a frame would only be too loud
    sound->volumeSetting = loops == 0 && hasJustBegun(url) ? 0 : volume;
    sound->fadeOutTime = fadeOutTime;
    sound->setVolume(_soundVolume);
    if (onComplete)
        sound->onCompleteSignal.addOnce(Bound<Callback<>>{onComplete, onComplete.era()});
    _effects.push_back(sound);
    open(*sound, url, bind([this, loops](Sound& ready) { begin(ready, loops); }), bind([this, url](Sound& failed) {
        logFailure("sound", url);
        drop(failed);
    }));
    return std::string(name);
}

bool BaseSoundManager::hasJustBegun(const std::string& url)
{
    if (std::ranges::find(_justBegun, url) != _justBegun.end())
        return true;
    if (_justBegun.empty())
        later(0, [this] { _justBegun.clear(); });
    _justBegun.push_back(url);
    return false;
}

void BaseSoundManager::open(Sound& sound, const std::string& url, Sound::Heard ready, Sound::Heard failed)
{
    const auto bundle = std::ranges::find_if(_bundles, [&](const Ref<SoundBundle>& each) { return each->hasEntry(url); });
    if (bundle != _bundles.end())
        sound.loadBundle(url, *bundle, std::move(ready), std::move(failed));
    else
        sound.load(url, std::move(ready), std::move(failed));
}

void BaseSoundManager::begin(Sound& sound, int loops)
{
    if (isSoundMute(sound.category)) {
        drop(sound);
        return;
    }
    // A sound that starts after its view was removed keeps the manager alive.
    sound.play(0, loops, bind([this, kept = isKilled() ? Ref(this) : nullptr](Sound& ended) {
        if (ended.unloadOnComplete)
            drop(ended);
    }));
}

void BaseSoundManager::drop(Sound& sound)
{
    const Ref<Sound> held = &sound;
    std::erase(_effects, held);
    held->stop(true);
}

// Changing effects

template <class F> void BaseSoundManager::forEach(std::string_view name, F function) const
{
    for (const Ref<Sound>& each : _effects) {
        if (each->name == name)
            function(*each);
    }
}

Sound* BaseSoundManager::find(std::string_view name) const
{
    const auto found = std::ranges::find_if(_effects, [&](const Ref<Sound>& each) { return each->name == name; });
    return found == _effects.end() ? nullptr : found->get();
}

void BaseSoundManager::stopSoundBySoundId(std::string_view soundId)
{
    if (const Ref<Sound> sound = find(soundId)) {
        std::erase(_effects, sound);
        std::erase(_justBegun, sound->url()); // it may begin again at once
        sound->stop();
    }
}

void BaseSoundManager::stopSoundCollection(std::string_view collectionId)
{
    const Ref<SoundCollectionData>* collection = _lists->soundCollections.find(collectionId);
    if (!collection || !*collection)
        return;
    for (const auto& each : (*collection)->sounds) {
        if (each)
            stopSoundBySoundId(each->soundId);
    }
}

void BaseSoundManager::pauseSoundBySoundId(std::string_view soundId, bool pauses)
{
    Sound* sound = find(soundId);
    if (!sound)
        return;
    if (pauses)
        sound->pause();
    else
        sound->resume(0, bind(&BaseSoundManager::drop));
}

void BaseSoundManager::setVolume(std::string_view sound, double volume)
{
    forEach(sound, [&](Sound& each) {
        each.volumeSetting = volume;
        each.setVolume(_soundVolume);
    });
}

void BaseSoundManager::fadeOutTrack(std::string_view track, double seconds)
{
    forEach(track, [&](Sound& each) { each.fadeOutSound(seconds); });
}

void BaseSoundManager::muteSound(std::string_view category)
{
    _muted.emplace(category);
    const bool isAll = category == allCategories;
    for (const Ref<Sound>& each : Sounds(_effects)) {
        if (isAll || each->category == category) {
            std::erase(_effects, each);
            each->stop();
        }
    }
}

void BaseSoundManager::unmuteSound(std::string_view category)
{
    if (const auto muted = _muted.find(category); muted != _muted.end())
        _muted.erase(muted);
}

bool BaseSoundManager::isSoundMute(std::string_view category) const
{
    return _muted.contains(std::string_view(allCategories)) || _muted.contains(category);
}

void BaseSoundManager::setSoundVolume(double volume)
{
    if (volume == _soundVolume)
        return;
    if (volume == 0)
        muteSound();
    else if (_soundVolume == 0)
        unmuteSound();
    _soundVolume = volume;
    for (const Ref<Sound>& each : _effects)
        each->setVolume(volume);
}

double BaseSoundManager::masterVolume() const
{
    auto* mixer = KernelParts::current().injector.find<media::Mixer>();
    return mixer ? mixer->masterVolume() : 1;
}

void BaseSoundManager::setMasterVolume(double volume)
{
    if (auto* mixer = KernelParts::current().injector.find<media::Mixer>())
        mixer->setMasterVolume(volume);
}

void BaseSoundManager::stopAllAtOnce()
{
    for (const Sounds& all : {std::exchange(_effects, {}), std::exchange(_tracks, {})}) {
        for (const Ref<Sound>& each : all)
            each->stop(true);
    }
    _themeLevel = -1;
    stopBackgroundFx();
}

Sound* BaseSoundManager::getTrackBySoundId(std::string_view url) const
{
    for (const Sounds* all : {&_tracks, &_effects}) {
        for (const Ref<Sound>& each : *all) {
            if (each->url() == url)
                return each.get();
        }
    }
    return nullptr;
}

}
