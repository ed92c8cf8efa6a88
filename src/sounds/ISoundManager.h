#pragma once
#include "base/Callback.h"
#include "base/Object.h"
#include <optional>
#include <string>

namespace sounds {

class MiniSoundManager;

inline constexpr char allCategories[] = "_ALL_";
inline constexpr char clickSound[] = "UI_Global_Click_Default"; // when any button is pressed

// What screens need of the root manager: sounds and music that they share, and a manager of their own.
class ISoundManager {
public:
    virtual ~ISoundManager() = default;
    // Silent while it is not loaded. A volume of its own counts from 0 on.
    virtual std::optional<std::string> playSoundFromList(
        std::string_view soundId, std::string_view category = allCategories, double volume = -1, Callback<> onComplete = {})
        = 0;

    // Instead of what played before, unless it may go on. The name is that of a music list.
    virtual void playMusic(
        const std::string& url, double volume = 1, double fadeOutTime = 0, bool stopAllMusic = true, std::string_view name = {})
        = 0;
    virtual void stopMusic() = 0;
    virtual void setSoundVolume(double) = 0; // the player's, from 0 to 1, for all screens
    virtual void setMusicVolume(double) = 0;

    virtual Ref<MiniSoundManager> createMiniSoundManager(const std::string& id) = 0; // with the player's volumes
    virtual void killMiniSoundManager(MiniSoundManager&) = 0;
};

}
