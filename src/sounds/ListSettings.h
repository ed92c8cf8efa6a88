#pragma once
#include "sounds/dataModel/SoundData.h"
#include <optional>

namespace sounds {

// A manager's sound lists, and settings in the same data for the manager itself.
struct ListSettings : dataModel::SoundLists {
    bool musicRepeat = true; // music repeats when it ends
    std::optional<double> soundVolume, masterVolume, musicVolume, musicTrackVolume; // applied once, when the lists are loaded
    std::optional<bool> silenced; // only for managers of views

    static void describe(Describe<ListSettings>&);
    static const ListSettings& of(const dataModel::SoundLists& lists) { return static_cast<const ListSettings&>(lists); }
};

}
