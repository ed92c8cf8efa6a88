#include "videoPoker/VideoPokerBets.h"
#include <algorithm>

namespace model {

void VideoPokerBets::choose(const dataModel::spec::VideoPokerSpec& spec, int32_t level, int32_t before)
{
    int32_t best = -1;
    for (const auto& [from, bets] : spec.validLineBetsByLevel) {
        if (from <= level && from > best && !bets.empty()) {
            best = from;
            _bets = bets;
        }
    }
    if (before > 0 && std::ranges::find(_bets, before) != _bets.end()) {
        _bet = before;
        return;
    }
    const auto higher = std::ranges::find_if(_bets, [this](int32_t bet) { return bet > _bet; });
    if (higher != _bets.end())
        _bet = *higher;
}

void VideoPokerBets::raise()
{
    if (_bets.empty()) // the spec has none for this level
        return;
    const auto current = std::ranges::find(_bets, _bet);
    _bet = current == _bets.end() || current + 1 == _bets.end() ? _bets.front() : current[1];
}

void VideoPokerBets::lower()
{
    if (_bets.empty()) // the spec has none for this level
        return;
    const auto current = std::ranges::find(_bets, _bet);
    _bet = current == _bets.end() || current == _bets.begin() ? _bets.back() : current[-1];
}

}
