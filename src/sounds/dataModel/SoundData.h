#pragma once
#include "base/Dictionary.h"
#include "base/Object.h"
#include "base/Random.h"
#include <string>
#include <vector>

namespace sounds::dataModel {

// A sound effect or a piece of music.
struct SoundData : Record {
    std::string url;
    double volume = 1, delay = 0, fadeOutTime = 0; // seconds; music has no delay
    int priority = 0; // used to choose between sounds

    static void describe(Describe<SoundData>&);
};

struct WeightedSoundData : Record {
    std::string soundId;
    int weight = 0;

    static void describe(Describe<WeightedSoundData>&);
};

// Effects of which one is picked for each play.
struct SoundCollectionData : Record {
    static constexpr const char *RANDOM_ACCESS = "random", *SEQUENTIAL_ACCESS = "sequential",
                                *RANDOM_ROUNDROBIN = "randomroundrobin", *RANDOM_NOREPEAT = "randomnorepeat";

    std::vector<Ref<WeightedSoundData>> sounds;
    double minVolume = -1, maxVolume = -1; // both from 0 on: a volume between them instead of the effect's own
    double delay = 0; // on top of the effect's own
    std::string access = RANDOM_ACCESS;
    int priority = 0;

    // The id of the next one, by its access; empty when there is none.
    std::string pick(Random&);
    std::string pickByWeight(Random&) const;
    double drawVolume(Random&) const; // below 0: the effect's own

    static void describe(Describe<SoundCollectionData>&);

private:
    size_t pickPlace(Random&);

    size_t _lastIndex = 0;
    std::vector<size_t> _pool; // indexes that weren't used in this round yet
};

// One sound list: the global one, or that of a layout.
struct SoundLists : Record {
    Dictionary<std::string, Ref<SoundData>> soundList, musicList;
    Dictionary<std::string, Ref<SoundCollectionData>> soundCollections;

    static void describe(Describe<SoundLists>&);
};

}
