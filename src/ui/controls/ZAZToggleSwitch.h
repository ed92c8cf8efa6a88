#pragma once
#include "kit/Control.h"
#include "kit/Hold.h"
#include "kit/Toggles.h"
#include <array>

namespace ui::controls {

class LocLabel;

// Two halves side by side, ON and OFF, with the active one highlighted. A tap anywhere switches and sends "change".
class ZAZToggleSwitch : public kit::Control, public kit::Toggle {
public:
    ZAZToggleSwitch();

    bool isSelected() const override { return _isSelected; }
    void setSelected(bool) override; // without "change"
    bool enabled = true; // whether taps switch it; doesn't change its look

    enum Half { On, Off };
    void setBackground(Half, Ref<display::DisplayObject>); // visible while its half is active
    LocLabel& caption(Half half) { return *_halves[half].caption; }
    struct Colors {
        Color selected, unselected; // while its half is active, and while it isn't
        bool operator==(const Colors&) const = default;
    };
    const Colors& labelColors(Half half) const { return _halves[half].colors; }
    void setLabelColors(Half, const Colors&);

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<ZAZToggleSwitch>&);

protected:
    void draw() override;
    bool ownsItsArea() const override { return true; }
    void interrupted() override { _hold.drop(); }
    void disposing() override;

private:
    struct Side {
        Ref<display::DisplayObject> background;
        Ref<LocLabel> caption;
        Colors colors;
    };
    std::array<Side, 2> _halves;
    bool _isSelected = false;
    kit::Hold _hold;
};

}
