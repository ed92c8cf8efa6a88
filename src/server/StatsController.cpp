#include "server/StatsController.h"
#include "core/ErrorManager.h"
#include "core/PreloaderProgressTracker.h"
#include "core/ProcessManager.h"
#include "data/Json.h"
#include "display/DisplayObject.h"
#include "display/Touch.h"
#include "server/ServiceHub.h"

namespace service {

namespace {

constexpr int HOVER_STAT_DELAY = 2000, untilFirstTime = 50; // milliseconds
constexpr double betweenReports = 5, betweenTimes = 60; // seconds
constexpr const char *REPORT_URL = "common/stats", *TIME_URL = "time";

Value orNull(const std::string& text)
{
    return text.empty() ? Value(nullptr) : Value(text);
}

Terms unnoticed()
{
    return {.isQuiet = true, .mayFail = true};
}

}

void StatsController::postConstruct()
{
    BaseService::postConstruct();
    startTime = *_gameStartTime;
}

void StatsController::startReports()
{
    if (!std::exchange(_isStarted, true)) {
        every(betweenReports, &StatsController::sendWhatWaits);
        every(betweenTimes, &StatsController::askTime);
    }
    timeout(untilFirstTime, &StatsController::askTime);
    _errors->stats = this;
}

double StatsController::elapsedSinceLaunch() const
{
    return std::max(0.0, epochNow() - startTime);
}

void StatsController::reached(const char* step)
{
    event({.category = "Load", .action = "funnel", .label = step, .type = "timer"}, toUint32(elapsedSinceLaunch()));
}

void StatsController::event(const Counter& counter, uint32_t value, double time)
{
    const Value key = Value::map({{"category", orNull(counter.category)}, {"action", orNull(counter.action)},
        {"label", orNull(counter.label)}, {"qualifier", orNull(counter.qualifier)}, {"type", counter.type}});
    const double since = std::max(0.0, (time ? time : epochNow()) - startTime);
    _samples.add(Value::map({{"key", key}, {"time", since}, {"value", int32_t(value)}}));
    if (counter.category == "Load")
        sendReport();
}

void StatsController::sendWhatWaits()
{
    _isTimeDue ? askTime() : sendReport();
}

void StatsController::sendReport()
{
    if (!_isStarted || halt || isProcessing() || _samples.size() == 0)
        return;
    const Value samples = std::exchange(_samples, Value::list());
    post(REPORT_URL, {{"kesid", hub->userId()}, {"samples", json::write(samples)}}, &StatsController::reported, unnoticed());
}

void StatsController::reported()
{
    if (_isTimeDue || now() - _timeAskedAt > betweenTimes)
        later(0, &StatsController::askTime);
}

void StatsController::askTime()
{
    _isTimeDue = halt || isProcessing(); // asked again after the current request, or after the next login
    if (!_isStarted || _isTimeDue)
        return;
    _timeAskedAt = now();
    _clockWhenAsked = _processes->serverNow();
    post(TIME_URL, &StatsController::timeArrived, unnoticed());
}

void StatsController::timeArrived(const Value& answer)
{
    constexpr double accurate = 500; // milliseconds
    const bool wasAccurate = _latency <= accurate;
    _latency = (now() - _timeAskedAt) * 1000 / 2;
    event(LATENCY, toUint32(_latency));
    if (!std::exchange(_knowsTime, true)) {
        _preloader->incrementProgress();
        event({.category = "Load", .action = "funnel", .label = LOAD_FUNNEL_CLIENTEMBED_HIT, .type = "timer"}, 1, startTime);
    }
    // A clock that has shown this time between question and answer is right: an answer that waited for long would set it back.
    const Date serverTime{answer.toNumber()};
    const bool isRight = _processes->serverTime().isSet() && _clockWhenAsked.milliseconds <= serverTime.milliseconds
        && serverTime.milliseconds <= _processes->serverNow().milliseconds;
    if (serverTime.isSet() && !answer.isNone() && !isRight)
        _processes->setServerTime(serverTime);
    // The device stood still, and this time is old already. Where the line is always slow, asking again doesn't help.
    if (_latency > accurate && wasAccurate)
        later(betweenReports, &StatsController::askTime);
}

void StatsController::setupControlCounters(
    display::DisplayObject& control, const std::string& name, const std::string& container, display::DisplayObject* screen)
{
    const Counter hover{"UI", "hover", name, container}, touch{"UI", "touch", name, container};
    auto resting = std::make_shared<Call>();
    auto touched = [=, this, target = Weak(&control)](display::TouchEvent& event) {
        if (!event.touch(target.get(), display::TouchPhase::Hover))
            resting->cancel();
        else if (!resting->isPending())
            *resting = timeout(HOVER_STAT_DELAY, [=, this] { this->event(hover); });
        if (event.touch(target.get(), display::TouchPhase::Ended))
            this->event(touch);
    };
    Connection connection = listen(control, "touch", touched);
    listenOnce(screen ? *screen : control, "removedFromStage", [connection]() mutable { connection.disconnect(); });
}

}
