#include "sounds/dataModel/SoundData.h"
#include "reflect/Describe.h"
#include <algorithm>
#include <cmath>

namespace sounds::dataModel {

std::string SoundCollectionData::pickByWeight(Random& random) const
{
    int64_t all = 0;
    for (const auto& each : sounds)
        all += each ? std::max(each->weight, 0) : 0;
    int64_t drawn = random.whole(0, all - 1);
    for (const auto& each : sounds) {
        if (!each)
            continue;
        const int weight = std::max(each->weight, 0);
        if (all == 0 || weight > drawn)
            return each->soundId;
        drawn -= weight;
    }
    return {};
}

size_t SoundCollectionData::pickPlace(Random& random)
{
    const size_t count = sounds.size();
    if (access == SEQUENTIAL_ACCESS) {
        if (_lastIndex >= count)
            _lastIndex = 0;
        return _lastIndex++;
    }
    if (count == 1)
        return 0;
    if (access == RANDOM_NOREPEAT) {
        const auto place = size_t(random.whole(0, int64_t(count) - 2));
        return _lastIndex = place + (place >= _lastIndex);
    }
    if (_pool.empty()) {
        for (size_t i = 0; i < count; ++i)
            _pool.push_back(i);
    }
    const auto chosen = _pool.begin() + random.whole(0, int64_t(_pool.size()) - 1);
    _lastIndex = *chosen;
    _pool.erase(chosen);
    return _lastIndex;
}

std::string SoundCollectionData::pick(Random& random)
{
    if (access == RANDOM_ACCESS)
        return pickByWeight(random);
    if (sounds.empty() || (access != SEQUENTIAL_ACCESS && access != RANDOM_ROUNDROBIN && access != RANDOM_NOREPEAT))
        return {};
    const auto& picked = sounds[pickPlace(random)];
    return picked ? picked->soundId : std::string();
}

double SoundCollectionData::drawVolume(Random& random) const
{
    if (!(minVolume >= 0 && maxVolume >= 0))
        return -1;
    return double(random.whole(std::llround(minVolume * 1000), std::llround(maxVolume * 1000))) / 1000;
}

void SoundData::describe(Describe<SoundData>& c)
{
    using T = SoundData;
    c.fields<&T::url, &T::volume, &T::delay, &T::fadeOutTime, &T::priority>();
}

void WeightedSoundData::describe(Describe<WeightedSoundData>& c)
{
    c.fields<&WeightedSoundData::soundId, &WeightedSoundData::weight>();
}

void SoundCollectionData::describe(Describe<SoundCollectionData>& c)
{
    using T = SoundCollectionData;
    c.fields<&T::sounds, &T::minVolume, &T::maxVolume, &T::delay, &T::access, &T::priority>();
}

void SoundLists::describe(Describe<SoundLists>& c)
{
    c.fields<&SoundLists::soundList, &SoundLists::soundCollections, &SoundLists::musicList>();
}

}
