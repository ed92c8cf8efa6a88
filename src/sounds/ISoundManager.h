#pragma once
#include "base/Callback.h"
#include "base/Object.h"
#include <optional>
#include <string>

namespace sounds {

class MiniSoundManager;

inline constexpr char allCategories[] = "_ALL_";
inline constexpr char clickSound[] = "UI_Global_Click_Default"; // buttons play it by themselves: see Presses.h

// The functions of the main sound manager that views need: shared sounds and music, and sound managers for single views.
class ISoundManager {
public:
    virtual ~ISoundManager() = default;
    // Does nothing while the sound list isn't loaded. A sound whose file isn't loaded yet is played when it arrives. A negative
    // volume means the one in the list.
    virtual std::optional<std::string> playSoundFromList(
        std::string_view soundId, std::string_view category = allCategories, double volume = -1, Callback<> onComplete = {})
        = 0;

    // Replaces the current music if stopAllMusic is set. The name is an id of a music list.
    virtual void playMusic(
        const std::string& url, double volume = 1, double fadeOutTime = 0, bool stopAllMusic = true, std::string_view name = {})
        = 0;
    virtual void stopMusic() = 0;
    virtual void setSoundVolume(double) = 0; // the player's setting from 0 to 1, for all views
    virtual void setMusicVolume(double) = 0;

    virtual Ref<MiniSoundManager> createMiniSoundManager(const std::string& id) = 0; // uses the player's volumes
    virtual void killMiniSoundManager(MiniSoundManager&) = 0;
};

}
