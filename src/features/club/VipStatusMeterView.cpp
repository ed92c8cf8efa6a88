#include "club/VipStatusMeterView.h"
#include "player/PlayerModel.h"
#include "records/IGameSpecs.h"
#include "records/VIPUtil.h"
#include "reflect/Describe.h"
#include "texts/LocUtil.h"
#include "time/Timeline.h"
#include "ui/controls/LocLabel.h"

namespace view {

using util::VIPUtil;

void VipStatusMeterView::layoutComplete()
{
    _shown = _player->vipPoints;
    if (const auto* arrow = getControl("positionArrow", true))
        _start = arrow->x();
    whenTouched(getControl("clickArea"), bind([this] { launchPlayersClubSignal.dispatch(); }));
    showTier();
}

void VipStatusMeterView::showTier()
{
    const auto tiers = _specs->getSpecs<dataModel::spec::VIPSpec>();
    _tier = VIPUtil::getVIPSpecByPoints(tiers, _shown);
    _next = VIPUtil::getNextVIPSpecByPoints(tiers, _shown);
    if (!_tier)
        return;
    layout().skinControl("currentLevelBadge", "Vip/PC_Badge_" + _tier->friendlyName);
    layout().skinControl("nextLevelBadge", "Vip/PC_Badge_" + _next->friendlyName);
    showProgress(share());
    setShownIfThere("positionArrow", _tier != _next);
    if (auto* needed = getLabel("pointsNeededDisplay", true)) {
        needed->setVisible(_shown < _next->pointsRequired);
        needed->setPlainText(util::LocUtil::numberToCurrency(_next->pointsRequired, false, false, 10));
    }
    showPoints();
}

void VipStatusMeterView::showPoints()
{
    if (auto* points = getLocLabel("playerPointsDisplay2"))
        points->setData({_shown});
}

void VipStatusMeterView::showProgress(double share)
{
    auto *fill = getControl("progressBarFill"), *rail = getControl("progressBarRail"), *arrow = getControl("positionArrow", true);
    if (!fill || !rail)
        return;
    fill->setWidth(rail->width() * share);
    if (arrow)
        arrow->setX(_start + rail->width() * share);
}

double VipStatusMeterView::share() const
{
    const int32_t span = _next->pointsRequired - _tier->pointsRequired;
    return span > 0 ? std::clamp(double(_shown - _tier->pointsRequired) / span, 0., 1.) : 1;
}

void VipStatusMeterView::addVipPoints(int32_t points)
{
    if (!isLoaded() || !_tier || _tier == _next || points <= 0)
        return;
    if (_isBusy)
        _queue.push_back(points);
    else
        play(points);
}

// The bar stops at each tier, and continues with the remaining points.
void VipStatusMeterView::play(int32_t points)
{
    const int32_t room = std::max(0, _next->pointsRequired - _shown);
    if (points > room && _tier != _next) {
        _queue.push_front(points - room);
        points = room;
    }
    const double before = share();
    _shown += points;
    _isBusy = true;
    setShownIfThere("playerPointsDisplay", false);
    constexpr double growth = 0.1; // seconds
    _growth = Tween::number(before, share(), growth, bind(&VipStatusMeterView::showProgress));
    _nextStep = later(growth, &VipStatusMeterView::flash);
}

void VipStatusMeterView::flash()
{
    constexpr double beat = 0.15, untilNext = 1.35; // seconds
    showPoints();
    if (const auto& sounds = localSoundManager())
        sounds->playSoundFromList("boing");
    setShownIfThere("playerPointsDisplay", true);
    if (auto* holder = getControl("playerPointsHolder")) {
        _pulse = Tween::to(*holder, beat, {{"scaleX", 1.4}, {"scaleY", 1.4}}, {.repeat = 1, .yoyo = true});
        const Ref<Timeline> hops = Timeline::make({.repeat = 2});
        hops->append(Tween::to(*holder, beat, {{"y", "-=2"}}, {.ease = ease::linear, .repeat = 1, .yoyo = true})).hold(beat);
        _hops = hops;
    }
    _nextStep = later(untilNext, &VipStatusMeterView::playNext);
}

void VipStatusMeterView::playNext()
{
    if (_shown >= _next->pointsRequired)
        showTier();
    if (!_queue.empty() && _tier != _next) {
        const int32_t points = _queue.front();
        _queue.pop_front();
        return play(points);
    }
    _queue.clear();
    _isBusy = false;
    checkCloseSignal.dispatch();
}

void VipStatusMeterView::endAllAnimation()
{
    for (const auto& animation : {_growth, _pulse, _hops}) {
        if (animation)
            animation->complete();
    }
    _nextStep.cancel();
    _queue.clear();
    _isBusy = false;
}

void VipStatusMeterView::describe(Describe<VipStatusMeterView>& c)
{
    c.base<BaseView>();
}

}
