#pragma once
#include "kit/Button.h"

class Animation;

namespace kit {

// An on/off switch. The player taps it or drags its thumb.
class ToggleSwitch : public Control, public Toggle {
public:
    ToggleSwitch();
    bool isSelected() const override { return _isSelected; }
    void setSelected(bool) override;
    const std::string& onText() const;
    void setOnText(std::string_view);
    const std::string& offText() const;
    void setOffText(std::string_view);
    Button& track() const { return *_track; }
    Button& thumb() const { return *_thumb; }
    TextRenderer& onRenderer();
    TextRenderer& offRenderer();

    void setEnabled(bool) override;
    void touched(const display::TouchEvent&) override;
    static void describe(Describe<ToggleSwitch>&);

protected:
    ~ToggleSwitch() override;
    void draw() override;
    void interrupted() override;
    bool ownsItsArea() const override { return true; }

private:
    double way() const { return std::max(0., actualWidth() - _thumb->width()); }
    void choose(bool selected, bool byPlayer);
    void slide();
    void placeLabels();
    double thumbPlace() const { return _thumb->x(); }
    void moveThumb(double x);

    const Ref<Button> _track, _thumb;
    const Ref<Label> _on, _off;
    bool _isSelected = false;
    Hold _hold;
    double _grabbedAt = 0, _thumbAt = 0;
    bool _isDragged = false;
    Ref<Animation> _sliding;
};

}
