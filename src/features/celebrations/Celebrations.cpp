#include "celebrations/Celebrations.h"
#include "server/LoginModel.h"
#include "view/PopupManager.h"

namespace model {

namespace {

constexpr double soon = 0.3, quiet = 1.2; // seconds of idle time before levels and missions, and before everything else
constexpr double newsTime = 180; // seconds in which the same news isn't shown again

bool isGreat(view::ICelebrations::Rank rank)
{
    return rank < view::ICelebrations::Friends;
}

}

void Celebrations::postConstruct()
{
    listen(_popups->onHideModalPopup, &Celebrations::goOn);
    listen(_login->onLogout, [this] { _news.clear(); });
}

void Celebrations::ask(Rank rank, Callback<view::Stage> turn)
{
    const auto place = std::ranges::upper_bound(_waiting, rank, {}, &Waiting::rank);
    _waiting.insert(place, {rank, std::move(turn)});
    if (!_next.isPending())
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
    const double left = _restingSince + quiet - now();
    if (!isGreat(_waiting.front().rank) && left > 0) {
        _next = later(left, &Celebrations::next);
        return;
    }
    const Waiting first = std::move(_waiting.front());
    _waiting.erase(_waiting.begin());
    const view::Stage stage = makeStage(&Celebrations::goOn);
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
    return isFree() && !_waiting.empty() && isGreat(_waiting.front().rank) && _waiting.front().turn;
}

}
