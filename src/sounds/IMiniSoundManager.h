#pragma once
#include "base/Value.h"

namespace resources {
class ResourceBundle;
namespace resourceTypes {
class SoundBundleResource;
}
}

namespace sounds {

// The sounds of one view. They end with it.
class IMiniSoundManager : public Object {
public:
    virtual void loadSoundListFromData(const Value& sound) = 0; // the lists of a layout
    virtual void addSoundsToResourceBundle(resources::ResourceBundle&) = 0;
    virtual void addSoundBundleResource(resources::resourceTypes::SoundBundleResource&) = 0;

    virtual void playMusicFromList(std::string_view id, double volume) = 0;
    virtual void playLoopSoundFromList(std::string_view id, std::string_view category, double volume) = 0;
    virtual void setVolume(std::string_view name, double volume) = 0;
    virtual void fadeOutTrack(std::string_view name, double seconds) = 0;
};

// Makes them, with the player's volumes, and plays the sounds that all screens share.
class ISoundManager {
public:
    virtual ~ISoundManager() = default;
    virtual void playSoundFromList(std::string_view id) = 0; // "UI_Global_Click_Default"; silent while it is not loaded
    virtual void playMusic(const std::string& url, double volume) = 0; // instead of what played before
    virtual void stopMusic() = 0;
    virtual void setSoundVolume(double) = 0; // the player's, from 0 to 1, for all screens
    virtual void setMusicVolume(double) = 0;
    virtual Ref<IMiniSoundManager> createMiniSoundManager(const std::string& id) = 0; // others find it by that
};

}
