#include "keno/KenoBoard.h"
#include <algorithm>

namespace model {

bool KenoBoard::toggle(int number)
{
    if (!isMarked(number) && count() >= _spec->maxPicks)
        return false;
    _marks.flip(size_t(number - 1));
    return true;
}

std::vector<int32_t> KenoBoard::marked() const
{
    std::vector<int32_t> all;
    for (int number = 1; number <= numbers; ++number) {
        if (isMarked(number))
            all.push_back(number);
    }
    return all;
}

void KenoBoard::chooseBets(int32_t level)
{
    int32_t best = -1;
    for (const auto& [from, bets] : _spec->validLineBetsByLevel) {
        if (from <= level && from > best && !bets.empty()) {
            best = from;
            _bets = bets;
        }
    }
    if (std::ranges::find(_bets, _bet) != _bets.end())
        return;
    const auto higher = std::ranges::find_if(_bets, [this](int32_t bet) { return bet > _bet; });
    if (higher != _bets.end())
        _bet = *higher;
}

void KenoBoard::nextBet()
{
    if (_bets.empty()) // the spec has none for this level
        return;
    const auto current = std::ranges::find(_bets, _bet);
    _bet = current == _bets.end() || current + 1 == _bets.end() ? _bets.front() : current[1];
}

std::vector<KenoBoard::Payout> KenoBoard::payouts() const
{
    std::vector<Payout> payouts;
    const size_t row = size_t(count()) - 1;
    if (!count() || row >= _spec->paytable.size())
        return payouts;
    for (size_t catches = 0; catches < _spec->paytable[row].size(); ++catches) {
        if (const int32_t pay = _spec->paytable[row][catches]; pay > 0)
            payouts.push_back({int(catches), double(pay) * _bet});
    }
    return payouts;
}

}
