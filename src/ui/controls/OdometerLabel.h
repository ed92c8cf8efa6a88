#pragma once
#include "ui/controls/AnimatedLabel.h"
#include "wiring/Signal.h"

namespace ui::controls {

// A counter that rolls to its target value in steps; only digits that change are animated. Of step size, time per step and total
// time, two are set and the third is calculated.
class OdometerLabel : public AnimatedLabel, private Animatable {
public:
    OdometerLabel();

    double value() const { return _value; } // the value that is shown now
    void setValue(double);
    virtual double targetValue() const { return _target; } // unset if there is none
    virtual void setTargetValue(double); // starts in the next frame
    virtual void forceValue(double); // without an animation
    virtual bool paused() const { return _isPaused; }
    virtual void setPaused(bool);
    Signal<> onTargetReached;

    void configureTime(double timeToReachTarget, double digitTransitionTime); // the total time is always the same
    void configureStep(double step, double digitTransitionTime); // the size of the steps is always the same
    void configureTransition(double step, double timeToReachTarget);
    double step() const { return _step; }
    void setStep(double); // at least 1, up or down
    double digitTransitionTime() const { return _digitTime; }
    void setDigitTransitionTime(double seconds) { _digitTime = seconds; }
    double timeToReachTarget() const { return _wholeTime; }
    void setTimeToReachTarget(double seconds) { _wholeTime = seconds; }

    std::function<std::string(double)> formatFunction; // default: whole numbers in the format of the player's country
    static void describe(Describe<OdometerLabel>&);

protected:
    void disposing() override;
    void showNow(double value); // without rolling

private:
    enum class Derive : uint8_t { Auto, WholeTime, DigitTime, Step };

    void takeStep(double);
    void configure();
    void rollOn();
    void rollTo(double value);
    void goOn(double steps);
    void advanceTime(double seconds) override;

    double _value = 0, _target = unset;
    double _step = unset, _digitTime = unset, _wholeTime = unset;
    Derive _derive = Derive::Auto;
    bool _isPaused = false, _isConfigured = false;
    bool _isRolling = false;
    double _untilStep = 0; // remaining seconds
};

}
