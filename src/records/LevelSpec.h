#pragma once
#include "records/BaseSpec.h"
#include <vector>

namespace dataModel::spec {

// How much experience each level takes.
struct LevelSpec : BaseSpec {
    const std::vector<int32_t>& xpToNextLevel() const { return _xpToNextLevel; } // by level; the entry of 0 plays no part
    void setXpToNextLevel(std::vector<int32_t>);
    const std::vector<uint32_t>& absXpToLevel() const { return _absXpToLevel; } // entry 1 is where level 2 begins

    int32_t getLevelByXp(uint32_t xp) const;
    // Where the level and the one behind it begin, as the bar of the HUD needs them. The highest has no end.
    uint32_t getLevelXpFloor(int32_t level) const;
    uint32_t getXpToNextLevel(int32_t level) const;
    static void describe(Describe<LevelSpec>&);

private:
    std::vector<int32_t> _xpToNextLevel;
    std::vector<uint32_t> _absXpToLevel;
};

}
