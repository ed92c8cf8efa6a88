#pragma once
#include "base/Callback.h"
#include "base/Object.h"
#include <optional>
#include <string>

namespace sounds {

class MiniSoundManager;

inline constexpr char allCategories[] = "_ALL_";

// What views need of the root manager: the sounds that all screens share, and a manager of their own.
class ISoundManager {
public:
    virtual ~ISoundManager() = default;
    // "UI_Global_Click_Default"; silent while it is not loaded. A volume of its own counts from 0 on.
    virtual std::optional<std::string> playSoundFromList(
        std::string_view soundId, std::string_view category = allCategories, double volume = -1, Callback<> onComplete = {})
        = 0;

    virtual Ref<MiniSoundManager> createMiniSoundManager(const std::string& id) = 0; // with the player's volumes
    virtual void killMiniSoundManager(MiniSoundManager&) = 0;
};

}
