#pragma once
#include "records/BaseSpec.h"
#include <vector>

namespace dataModel::spec {

// The experience that each level needs.
struct LevelSpec : BaseSpec {
    const std::vector<int32_t>& xpToNextLevel() const { return _xpToNextLevel; } // index: level; entry 0 is unused
    void setXpToNextLevel(std::vector<int32_t>);
    // The total experience that each level needs; entry 1 is where level 2 begins.
    const std::vector<uint32_t>& absXpToLevel() const { return _absXpToLevel; }

    int32_t getLevelByXp(uint32_t xp) const;
    // The total experience at which this level and the next one begin, for the progress bar. The highest level has no end.
    uint32_t getLevelXpFloor(int32_t level) const;
    uint32_t getXpToNextLevel(int32_t level) const;
    static void describe(Describe<LevelSpec>&);

private:
    std::vector<int32_t> _xpToNextLevel;
    std::vector<uint32_t> _absXpToLevel;
};

}
