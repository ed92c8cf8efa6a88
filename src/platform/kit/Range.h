#pragma once
#include "kit/Control.h"
#include "kit/Direction.h"
#include "kit/Padding.h"
#include "kit/Skins.h"

namespace kit {

// A value between a minimum and a maximum. It is clamped when it is read, so the three can be set in any order. Sends "change"
// when the clamped value changes.
class RangeControl : public Control {
public:
    double value() const { return std::max(_minimum, std::min(_maximum, _value)); }
    void setValue(double);
    double minimum() const { return _minimum; }
    void setMinimum(double); // sends "change" at the next validation
    double maximum() const { return _maximum; }
    void setMaximum(double);
    void setRange(double minimum, double maximum, double value); // in one step, with a single "change"
    Direction direction() const { return _direction; }
    void setDirection(Direction);
    static void describe(Describe<RangeControl>&);

protected:
    void draw() override { tell(false); }
    void change(double value, bool byPlayer);
    double share() const; // where the value lies between its bounds, from 0 to 1

private:
    void tell(bool byPlayer);

    double _minimum = 0, _maximum = 1, _value = 0;
    double _told = 0;
    Direction _direction = Direction::Horizontal;
};

// A bar that is filled in proportion to the value.
class ProgressBar : public RangeControl {
public:
    enum Look { Normal, Disabled }; // without a skin for Disabled, the normal one is used
    const Ref<display::DisplayObject>& backgroundSkin(Look look = Normal) const { return _backgrounds[look]; }
    void setBackgroundSkin(Ref<display::DisplayObject>, Look = Normal);
    const Ref<display::DisplayObject>& fillSkin(Look look = Normal) const { return _fills[look]; }
    void setFillSkin(Ref<display::DisplayObject>, Look = Normal);
    const Padding& padding() const { return _padding; }
    void setPadding(const Padding&);
    static void describe(Describe<ProgressBar>&);

protected:
    void disposing() override;
    void draw() override;
    display::DisplayObject* currentFill() const; // for the present state; null if there is none

private:
    void fill();

    Skins _backgrounds{2}, _fills{2};
    Padding _padding;
};

}
