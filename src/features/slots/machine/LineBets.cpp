#include "slots/machine/LineBets.h"
#include "games/SlotsUtil.h"
#include "player/ZAZSlotsPlayerModel.h"
#include <algorithm>

namespace mediator {

const std::vector<int32_t>& LineBets::all() const
{
    static const std::vector<int32_t> least{1};
    return _player->validLineBets.empty() ? least : _player->validLineBets;
}

size_t LineBets::index() const
{
    return std::min(_index, all().size() - 1);
}

void LineBets::choose(size_t index)
{
    _index = std::min(index, all().size() - 1);
}

void LineBets::chooseDefault()
{
    const auto found = std::ranges::find_if(all(), [this](int32_t bet) { return bet >= _player->defaultLineBet; });
    choose(size_t(found - all().begin()));
}

bool LineBets::takeLevel(int level)
{
    if (!util::SlotsUtil::hasNewValidLineBets(level, _machine))
        return false;
    _player->defaultLineBet = value();
    _player->validLineBets = util::SlotsUtil::getValidLineBetsByLevel(level, _machine);
    chooseDefault();
    return true;
}

}
