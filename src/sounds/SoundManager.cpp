#include "sounds/SoundManager.h"
#include "Kernel.h"
#include "resources/ResourceBundle.h"
#include "sounds/AnnouncerModel.h"
#include "sounds/Presses.h"
#include "wiring/Command.h"

namespace sounds {

// MiniSoundManager

void MiniSoundManager::addSoundsToResourceBundle(resources::ResourceBundle& bundle)
{
    for (const auto* list : {&lists().soundList, &lists().musicList}) {
        for (const auto& [id, sound] : *list) {
            if (sound)
                addTo(bundle, id, *sound);
        }
    }
}

// SoundManager

namespace {

// Data give the class of a view with or without its package.
std::string_view withoutPackage(std::string_view id)
{
    return id.substr(id.find_last_of(".:") + 1);
}

}

SoundManager& SoundManager::instance()
{
    return KernelParts::current().injector.get<SoundManager>();
}

template <class F> void SoundManager::forAll(F function) const
{
    for (const Known& each : std::vector<Known>(_managers))
        function(*each.manager);
}

Ref<MiniSoundManager> SoundManager::createMiniSoundManager(const std::string& id)
{
    const std::string_view name = withoutPackage(id);
    for (Known& each : _managers) {
        if (each.id == name)
            each.id.clear();
    }
    auto made = make<MiniSoundManager>();
    for (const std::string& category : mutedCategories())
        made->muteSound(category);
    made->setSoundVolume(soundVolume());
    made->setMusicVolume(musicVolume());
    if (BaseSoundManager::isMusicMute())
        made->muteMusic();
    _managers.push_back({std::string(name), made});
    return made;
}

MiniSoundManager* SoundManager::getMiniSoundManager(std::string_view id) const
{
    const auto found = std::ranges::find(_managers, withoutPackage(id), &Known::id);
    return id.empty() || found == _managers.end() ? nullptr : found->manager.get();
}

void SoundManager::killMiniSoundManager(std::string_view id)
{
    if (MiniSoundManager* manager = getMiniSoundManager(id))
        killMiniSoundManager(*manager);
}

// Sounds that are already scheduled are still played.
void SoundManager::killMiniSoundManager(MiniSoundManager& manager)
{
    const Ref<MiniSoundManager> killed = &manager;
    std::erase_if(_managers, [&](const Known& each) { return each.manager == killed; });
    killed->_isKilled = true;
    killed->BaseSoundManager::stopMusic(); // fades out if the sound list says so
    killed->stopAllSounds();
}

void SoundManager::muteSound(std::string_view category)
{
    BaseSoundManager::muteSound(category);
    forAll([&](MiniSoundManager& each) { each.muteSound(category); });
}

void SoundManager::unmuteSound(std::string_view category)
{
    BaseSoundManager::unmuteSound(category);
    forAll([&](MiniSoundManager& each) { each.unmuteSound(category); });
}

bool SoundManager::isSoundMute(std::string_view category) const
{
    return BaseSoundManager::isSoundMute(category)
        || std::ranges::any_of(_managers, [&](const Known& each) { return each.manager->isSoundMute(category); });
}

void SoundManager::setSoundVolume(double volume)
{
    BaseSoundManager::setSoundVolume(volume);
    forAll([&](MiniSoundManager& each) { each.setSoundVolume(volume); });
}

void SoundManager::stopMusic()
{
    BaseSoundManager::stopMusic();
    forAll([](MiniSoundManager& each) { each.stopMusic(); });
}

void SoundManager::pauseMusic()
{
    BaseSoundManager::pauseMusic();
    forAll([](MiniSoundManager& each) { each.pauseMusic(); });
}

void SoundManager::unpauseMusic()
{
    BaseSoundManager::unpauseMusic();
    forAll([](MiniSoundManager& each) { each.unpauseMusic(); });
}

void SoundManager::muteMusic()
{
    BaseSoundManager::muteMusic();
    forAll([](MiniSoundManager& each) { each.muteMusic(); });
}

void SoundManager::unmuteMusic()
{
    BaseSoundManager::unmuteMusic();
    forAll([](MiniSoundManager& each) { each.unmuteMusic(); });
}

bool SoundManager::isMusicMute() const
{
    return BaseSoundManager::isMusicMute()
        || std::ranges::any_of(_managers, [](const Known& each) { return each.manager->isMusicMute(); });
}

void SoundManager::setMusicVolume(double volume)
{
    BaseSoundManager::setMusicVolume(volume);
    forAll([&](MiniSoundManager& each) { each.setMusicVolume(volume); });
}

void SoundManager::setMusicTrackVolume(double volume)
{
    BaseSoundManager::setMusicTrackVolume(volume);
    forAll([&](MiniSoundManager& each) { each.setMusicTrackVolume(volume); });
}

namespace {

class LoadSoundsCommand : public Command {
public:
    void execute() { _sounds->loadSoundList("soundData/soundList.json"); }

private:
    Inject<SoundManager> _sounds;
};

}

}

namespace features {

void installSounds(Kernel& kernel)
{
    using namespace sounds;
    kernel.injector.singleton<SoundManager>();
    kernel.injector.bind<ISoundManager, SoundManager>();
    kernel.injector.singleton<Presses>();
    kernel.injector.singleton<model::AnnouncerModel>();
    kernel.commands.map<BaseSignal, LoadSoundsCommand>("AssetManifestLoadedSignal");
}

}
