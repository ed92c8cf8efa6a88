#include "records/LevelSpec.h"
#include "reflect/Describe.h"

namespace dataModel::spec {

void LevelSpec::setXpToNextLevel(std::vector<int32_t> steps)
{
    _xpToNextLevel = std::move(steps);
    _absXpToLevel.assign(_xpToNextLevel.size(), 0);
    for (size_t level = 1; level < _absXpToLevel.size(); ++level)
        _absXpToLevel[level] = _absXpToLevel[level - 1] + uint32_t(_xpToNextLevel[level]);
}

int32_t LevelSpec::getLevelByXp(uint32_t xp) const
{
    auto above = std::ranges::find_if(_absXpToLevel, [=](uint32_t threshold) { return threshold > xp; });
    return int32_t(above - _absXpToLevel.begin());
}

uint32_t LevelSpec::getLevelXpFloor(int32_t level) const
{
    return level >= 1 && size_t(level) <= _absXpToLevel.size() ? _absXpToLevel[size_t(level) - 1] : 0;
}

uint32_t LevelSpec::getXpToNextLevel(int32_t level) const
{
    return level >= 1 && size_t(level) < _absXpToLevel.size() ? _absXpToLevel[size_t(level)] : UINT32_MAX;
}

void LevelSpec::describe(Describe<LevelSpec>& c)
{
    c.base<BaseSpec>();
    c.property<&LevelSpec::xpToNextLevel, &LevelSpec::setXpToNextLevel>();
}

}
