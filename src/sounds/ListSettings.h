#pragma once
#include "sounds/dataModel/SoundData.h"
#include <optional>

namespace sounds {

// A manager's lists, and what they may set of the manager itself.
struct ListSettings : dataModel::SoundLists {
    bool musicRepeat = true; // what ends from now on begins again
    std::optional<double> soundVolume, masterVolume, musicVolume, musicTrackVolume; // taken over once
    std::optional<bool> silenced; // of a view's manager

    static void describe(Describe<ListSettings>&);
    static const ListSettings& of(const dataModel::SoundLists& lists) { return static_cast<const ListSettings&>(lists); }
};

}
