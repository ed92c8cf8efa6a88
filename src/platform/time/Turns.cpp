#include "time/Turns.h"

void Turn::ended()
{
    if (!_list)
        return;
    _list->hasGaps = true;
    if (_list->walks == 0)
        _list->sweep();
}

TurnList::~TurnList()
{
    for (Shared<Turn>& turn : turns)
        turn->_list = nullptr;
}

void TurnList::sweep()
{
    Shared<TurnList> kept(this);
    std::vector<Shared<Turn>> gone; // destroyed last: freeing the functions may change this list again
    size_t end = 0;
    for (Shared<Turn>& turn : turns)
        turn->isOver() ? gone.push_back(std::move(turn)) : std::swap(turns[end++], turn);
    turns.resize(end);
    hasGaps = false;
    for (Shared<Turn>& turn : gone) {
        turn->_list = nullptr;
        turn->forget();
    }
}

void Turns::add(Turn& turn)
{
    if (!_list)
        _list = Shared<TurnList>(new TurnList);
    turn._list = _list.get();
    _list->turns.emplace_back(&turn);
}

void Turns::clear()
{
    each<Turn>([](Turn& turn) { turn.end(); });
}

bool Turns::isEmpty() const
{
    return !find<Turn>([](Turn&) { return true; });
}
