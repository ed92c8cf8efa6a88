#include "poker/controls/BlindClock.h"
#include "animations/AnimationUtil.h"
#include "core/TimeUtil.h"
#include "poker/PokerTableModel.h"
#include "poker/table/TablePanels.h"
#include "ui/controls/ZAZButton.h"

namespace mediator {

using display::EventType;

void BlindClock::setUp()
{
    const bool isTournament = _view.table.tableSpec->tournament;
    _view.setShown("blindTimer", isTournament);
    if (!isTournament)
        return;
    _view.setContextText("blindTimer", "-:--");
    for (const char* blind : {"currentSmallBlind", "currentBigBlind", "nextSmallBlind", "nextBigBlind"})
        _view.setContextText(blind, "--");
    listen(*_started, &BlindClock::start);
    listen(*_stopped, &BlindClock::stop);
    listen(_view.getButton("blindButton"), EventType::Triggered, &BlindClock::toggleDetails);
    _view.whenTouched(_view.getControl("closeQuad"), bind([this] { playDetails("outro"); }));
}

int32_t BlindClock::nextSmallBlind(const dataModel::poker::BlindSchedule* schedule, double now)
{
    if (!schedule)
        return 0;
    const auto& levels = schedule->smallBlinds;
    const auto present = std::ranges::find(levels, now);
    return present == levels.end() || present + 1 == levels.end() ? 0 : *(present + 1);
}

void BlindClock::start(bool isNewLevel)
{
    if (isNewLevel) {
        _levelStart = epochNow();
        _timed = _model->smallBlind;
        _ticking = every(1, &BlindClock::tick);
        if (isShowingDetails())
            playDetails("outro");
    } else if (_model->smallBlind != _timed)
        stop(); // it has risen while the player was away, and nobody knows when
    const auto& spec = *_view.table.tableSpec;
    const int32_t next = nextSmallBlind(spec.blindSchedule.get(), _model->smallBlind);
    auto tell
        = [this](const char* name, double blind) { _view.setContextText(name, blind > 0 ? view::tableAmount(blind) : "--"); };
    tell("currentSmallBlind", _model->smallBlind);
    tell("currentBigBlind", _model->bigBlind);
    tell("nextSmallBlind", next);
    tell("nextBigBlind", std::floor(next * spec.blindRatio));
}

void BlindClock::stop()
{
    _ticking.cancel();
    _view.setContextText("blindTimer", "-:--");
}

void BlindClock::tick()
{
    const auto& schedule = _view.table.tableSpec->blindSchedule;
    if (!isSet(_levelStart) || !schedule)
        return;
    const double left = std::max(0., schedule->levelDuration * 1000. - std::floor(epochNow() - _levelStart));
    _view.setContextText("blindTimer", util::TimeUtil::clockFormat(left, false));
    if (left == 0)
        _ticking.cancel();
}

bool BlindClock::isShowingDetails() const
{
    const auto* details = _view.getControl("blindDetails", true);
    return details && details->alpha() > 0;
}

void BlindClock::playDetails(const char* movement)
{
    animations::AnimationUtil::animate(_view.getControl("blindDetails", true), movement);
}

void BlindClock::toggleDetails()
{
    playDetails(isShowingDetails() ? "outro" : "intro");
}

}
