#pragma once
#include "ui/controls/AnimatedLabel.h"
#include "wiring/Signal.h"

namespace ui::controls {

// A counter that rolls to its target step by step; only the digits that change move. Of the size of a step, its time and the time
// of the whole way two are given and the third follows.
class OdometerLabel : public AnimatedLabel, private Animatable {
public:
    OdometerLabel();

    double value() const { return _value; } // as it is shown
    void setValue(double);
    virtual double targetValue() const { return _target; } // unset when there is none
    virtual void setTargetValue(double); // it sets off with the next frame
    virtual void forceValue(double); // there at once
    virtual bool paused() const { return _isPaused; }
    virtual void setPaused(bool);
    Signal<> onTargetReached;

    void configureTime(double timeToReachTarget, double digitTransitionTime); // each way takes as long
    void configureStep(double step, double digitTransitionTime); // each step is as large
    void configureTransition(double step, double timeToReachTarget);
    double step() const { return _step; }
    void setStep(double); // at least 1 either way
    double digitTransitionTime() const { return _digitTime; }
    void setDigitTransitionTime(double seconds) { _digitTime = seconds; }
    double timeToReachTarget() const { return _wholeTime; }
    void setTimeToReachTarget(double seconds) { _wholeTime = seconds; }

    std::function<std::string(double)> formatFunction; // at first whole numbers, as the player's country writes them
    static void describe(Describe<OdometerLabel>&);

protected:
    void disposing() override;
    void showNow(double value); // without a roll

private:
    enum class Derive : uint8_t { Auto, WholeTime, DigitTime, Step };

    void takeStep(double);
    void configure();
    void rollOn();
    void goOn(double steps);
    void advanceTime(double seconds) override;

    double _value = 0, _target = unset;
    double _step = unset, _digitTime = unset, _wholeTime = unset;
    Derive _derive = Derive::Auto;
    bool _isPaused = false, _isConfigured = false;
    bool _isRolling = false;
    double _untilStep = 0; // seconds of the roll that are left
};

}
