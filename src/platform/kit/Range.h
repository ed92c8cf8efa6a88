#pragma once
#include "kit/Control.h"
#include "kit/Direction.h"
#include "kit/Padding.h"
#include "kit/Skins.h"

namespace kit {

// A value between two bounds. It is held within them when it is read, so they may be written in any order. Sends "change" when
// the value read is another one.
class RangeControl : public Control {
public:
    double value() const { return std::max(_minimum, std::min(_maximum, _value)); }
    void setValue(double);
    double minimum() const { return _minimum; }
    void setMinimum(double); // tells at the next validation
    double maximum() const { return _maximum; }
    void setMaximum(double);
    void setRange(double minimum, double maximum, double value); // in one step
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

// Shows how far something has come.
class ProgressBar : public RangeControl {
public:
    enum Look { Normal, Disabled }; // without one of its own a disabled bar looks as ever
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
    display::DisplayObject* currentFill() const; // of the present state; none without any

private:
    void fill();

    Skins _backgrounds{2}, _fills{2};
    Padding _padding;
};

}
