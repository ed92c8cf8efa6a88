#include "celebrations/Celebrations.h"
#include "server/LoginModel.h"
#include "view/PopupManager.h"

namespace model {

namespace {

constexpr double soon = 0.3, quiet = 1.2; // seconds of idle time before levels and missions, and before everything else
// Seconds until something of a lower rank follows, by this rank: the player wants to play in between.
constexpr double breath[] = {0, 8, 15, 30};
constexpr double newsTime = 180; // seconds in which the same news isn't shown again

bool isGreat(view::ICelebrations::Rank rank)
{
    return rank < view::ICelebrations::Friends;
}

}

void Celebrations::postConstruct()
{
    listen(_popups->onHideModalPopup, &Celebrations::dialogClosed);
    listen(_login->onLogout, [this] {
        _waiting.clear(); // the login screen must not show them
        _news.clear();
    });
}

void Celebrations::ask(Rank rank, Callback<view::Stage> turn)
{
    const auto place = std::ranges::upper_bound(_waiting, rank, {}, &Waiting::rank);
    const bool isFirst = place == _waiting.begin();
    _waiting.insert(place, {rank, std::move(turn)});
    if (isFirst || !_next.isPending())
        _next = later(soon, &Celebrations::next); // wait for others of the same moment: the highest rank is shown first
}

view::Stage Celebrations::take()
{
    const view::Stage stage = makeStage(&Celebrations::gameRests);
    makeWay.dispatch();
    return stage;
}

view::Stage Celebrations::makeStage(void (Celebrations::*left)())
{
    ++_numStages;
    const Callback<> end = bind([this, left] {
        --_numStages;
        (this->*left)();
    });
    return view::Stage(this, [end](const void*) { end(); });
}

void Celebrations::gameRests()
{
    _restingSince = now();
    goOn();
}

void Celebrations::shownOneLeft()
{
    _lastLeft = now();
    goOn();
}

// A dialog to which the last celebration has led belongs to it, such as the wheel of a new level.
void Celebrations::dialogClosed()
{
    constexpr double longest = 30; // seconds
    if (_lastLeft && now() - *_lastLeft < longest)
        _lastLeft = now();
    goOn();
}

double Celebrations::untilDue(Rank rank) const
{
    const double rested = isGreat(rank) ? 0 : _restingSince + quiet;
    const double breathed = _lastLeft && rank > _lastRank ? *_lastLeft + breath[rank] : 0;
    return std::max(rested, breathed) - now();
}

bool Celebrations::isFree() const
{
    return _numStages == 0 && !_popups->isModalShown();
}

void Celebrations::goOn()
{
    if (!isFree())
        return;
    _next = later(soon, &Celebrations::next);
}

void Celebrations::next()
{
    std::erase_if(_waiting, [](const Waiting& each) { return !each.turn; }); // the sender may have left
    if (!isFree() || _waiting.empty())
        return;
    if (const double left = untilDue(_waiting.front().rank); left > 0) {
        _next = later(left, &Celebrations::next);
        return;
    }
    const Waiting first = std::move(_waiting.front());
    _waiting.erase(_waiting.begin());
    const view::Stage stage = makeStage(&Celebrations::shownOneLeft);
    _lastRank = first.rank;
    if (isGreat(first.rank))
        _great = stage;
    first.turn(stage);
}

bool Celebrations::isNew(const std::string& name)
{
    const auto [known, isFirst] = _news.try_emplace(name, now());
    if (!isFirst && now() - known->second < newsTime)
        return false;
    known->second = now();
    return true;
}

bool Celebrations::isGreatShown() const
{
    return !_great.expired() || _popups->isModalShown();
}

bool Celebrations::isGreatDue() const
{
    return isFree() && !_waiting.empty() && isGreat(_waiting.front().rank) && _waiting.front().turn
        && untilDue(_waiting.front().rank) <= 0;
}

}
