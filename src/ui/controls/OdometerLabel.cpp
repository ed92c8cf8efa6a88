#include "ui/controls/OdometerLabel.h"
#include "reflect/Describe.h"
#include "texts/LocUtil.h"

namespace ui::controls {

namespace {

constexpr double usualWholeTime = 30, usualDigitTime = 0.75; // seconds

}

OdometerLabel::OdometerLabel()
    : formatFunction([](double value) { return util::LocUtil::numberToCurrency(value, false, false, -1, 0); })
{
    setClip(true); // hides digits that have rolled out
    renderer().skipSameCharacter = true;
}

void OdometerLabel::disposing()
{
    leaveClocks();
    AnimatedLabel::disposing();
}

void OdometerLabel::configureTime(double timeToReachTarget, double digitTransitionTime)
{
    _derive = Derive::Step;
    _wholeTime = timeToReachTarget;
    _digitTime = digitTransitionTime;
    _step = unset;
}

void OdometerLabel::configureStep(double step, double digitTransitionTime)
{
    _derive = Derive::WholeTime;
    _wholeTime = unset;
    _digitTime = digitTransitionTime;
    takeStep(step);
}

void OdometerLabel::configureTransition(double step, double timeToReachTarget)
{
    _derive = Derive::DigitTime;
    _wholeTime = timeToReachTarget;
    _digitTime = unset;
    takeStep(step);
}

// Without a step the counter would never arrive.
void OdometerLabel::takeStep(double step)
{
    _step = step == 0 ? unset : step;
}

void OdometerLabel::setStep(double step)
{
    _step = std::abs(step) < 1 ? (step < 0 ? -1 : 1) : step;
}

// Values calculated for one target also apply to the following ones.
void OdometerLabel::configure()
{
    const double way = _target - _value;
    if (_isConfigured || way == 0)
        return;
    _isConfigured = true;
    auto orElse = [](double& number, double usual) {
        if (!isSet(number))
            number = usual;
        return number;
    };
    const Derive derive = _derive != Derive::Auto ? _derive
        : !isSet(_wholeTime)                      ? Derive::WholeTime
        : !isSet(_digitTime)                      ? Derive::DigitTime
                                                  : Derive::Step;
    if (derive == Derive::WholeTime)
        _wholeTime = orElse(_digitTime, usualDigitTime) * std::abs(way / orElse(_step, 1));
    else if (derive == Derive::DigitTime)
        _digitTime = orElse(_wholeTime, usualWholeTime) * std::abs(orElse(_step, 1) / way);
    else
        setStep(way * orElse(_digitTime, usualDigitTime) / orElse(_wholeTime, usualWholeTime));
}

void OdometerLabel::rollOn()
{
    if (!_isPaused && isSet(_target))
        clock().add(*this);
}

void OdometerLabel::setTargetValue(double target)
{
    if (target == _target || !isSet(target))
        return;
    _target = target;
    _isConfigured = false;
    rollOn();
}

void OdometerLabel::setValue(double value)
{
    if (value == _value || !isSet(value))
        return;
    rollTo(value);
    rollOn();
}

void OdometerLabel::rollTo(double value)
{
    _value = value;
    renderer().roll = {1.05 * actualHeight(), _digitTime > 0 ? _digitTime : 0};
    setText(formatFunction(value));
}

void OdometerLabel::setPaused(bool isPaused)
{
    if (std::exchange(_isPaused, isPaused) != isPaused)
        rollOn();
}

void OdometerLabel::forceValue(double value)
{
    _value = _target = value;
    _isConfigured = true;
    _isRolling = false;
    _untilStep = 0;
    leaveClocks();
    showNow(value);
}

void OdometerLabel::showNow(double value)
{
    renderer().roll = {};
    setText(formatFunction(value));
    passText();
    autoSizeIfNeeded();
    renderer().forceDraw();
    clearInvalid(kit::Dirty::Data);
}

// Uses the real time, so that slow frames don't slow down the counter.
void OdometerLabel::advanceTime(double seconds)
{
    if (_isRolling)
        _untilStep -= seconds;
    if (_untilStep > timeSlack)
        return;
    if (_isPaused || !isSet(_target)) {
        _isRolling = false;
        _untilStep = 0;
        leaveClocks();
        return;
    }
    configure();
    _isRolling = _digitTime > 0;
    double steps = std::numeric_limits<double>::infinity();
    if (_isRolling) {
        steps = 1 + std::floor((timeSlack - _untilStep) / _digitTime);
        _untilStep += steps * _digitTime;
    }
    goOn(steps);
}

void OdometerLabel::goOn(double steps)
{
    const double next = _value + _step * steps;
    const bool isThere = _step < 0 ? !(next >= _target) : !(next <= _target);
    const double reached = isThere ? _target : next;
    if (reached != _value)
        rollTo(reached);
    else
        _untilStep = 0; // no roll is running
    if (!isThere)
        return;
    _target = unset;
    onTargetReached.dispatch();
}

void OdometerLabel::describe(Describe<OdometerLabel>& c)
{
    using T = OdometerLabel;
    c.base<AnimatedLabel>();
    c.property<&T::value, &T::setValue>();
    c.property<&T::targetValue, &T::setTargetValue>();
    c.property<&T::step, &T::setStep>();
    c.property<&T::digitTransitionTime, &T::setDigitTransitionTime>();
    c.property<&T::timeToReachTarget, &T::setTimeToReachTarget>();
    c.property<&T::paused, &T::setPaused>();
    c.operation<&T::forceValue>();
    c.operation<&T::configureTime>();
    c.operation<&T::configureStep>();
    c.operation<&T::configureTransition>();
}

}
