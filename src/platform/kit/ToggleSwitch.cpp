#include "kit/ToggleSwitch.h"
#include "kit/ChangeEvent.h"
#include "kit/PartLabel.h"
#include "kit/TextRenderer.h"
#include "reflect/Describe.h"
#include "time/Tween.h"

namespace kit {

ToggleSwitch::ToggleSwitch()
    : _track(make<Button>())
    , _thumb(make<Button>())
    , _on(make<PartLabel>())
    , _off(make<PartLabel>())
{
    _track->setStyleName("toggleSwitch-onTrack");
    _thumb->setStyleName("toggleSwitch-thumb");
    _on->setText("ON");
    _off->setText("OFF");
    for (const Ref<Control>& part : {Ref<Control>(_track), Ref<Control>(_on), Ref<Control>(_off), Ref<Control>(_thumb)}) {
        part->setTouchable(false);
        addChild(part);
    }
}

ToggleSwitch::~ToggleSwitch() = default;

const std::string& ToggleSwitch::onText() const
{
    return _on->text();
}

void ToggleSwitch::setOnText(std::string_view text)
{
    _on->setText(text);
    invalidate(Dirty::Data);
}

const std::string& ToggleSwitch::offText() const
{
    return _off->text();
}

void ToggleSwitch::setOffText(std::string_view text)
{
    _off->setText(text);
    invalidate(Dirty::Data);
}

TextRenderer& ToggleSwitch::onRenderer()
{
    return _on->textRenderer();
}

TextRenderer& ToggleSwitch::offRenderer()
{
    return _off->textRenderer();
}

void ToggleSwitch::setEnabled(bool enabled)
{
    Control::setEnabled(enabled);
    for (Control* part : {static_cast<Control*>(_track.get()), static_cast<Control*>(_thumb.get()),
             static_cast<Control*>(_on.get()), static_cast<Control*>(_off.get())})
        part->setEnabled(enabled);
}

// Selection

void ToggleSwitch::setSelected(bool selected)
{
    choose(selected, false);
}

void ToggleSwitch::choose(bool selected, bool byPlayer)
{
    const bool isOther = std::exchange(_isSelected, selected) != selected;
    if (isOther || byPlayer)
        slide();
    if (!isOther)
        return;
    ChangeEvent event(byPlayer);
    dispatch(event);
}

void ToggleSwitch::slide()
{
    if (_sliding)
        _sliding->kill();
    _sliding = nullptr;
    const double to = _isSelected ? way() : 0;
    if (!stage() || actualWidth() == 0 || thumbPlace() == to) {
        invalidate(Dirty::Selected);
        return;
    }
    constexpr double slideTime = 0.15; // seconds
    _sliding
        = Tween::to(*_thumb, slideTime, {{"x", to}}, {.onUpdate = bind(&ToggleSwitch::placeLabels), .onComplete = bind([this] {
                                                          _sliding = nullptr;
                                                          placeLabels();
                                                      })});
}

void ToggleSwitch::touched(const display::TouchEvent& event)
{
    const display::Touch* touch = _hold.follow(event, *this);
    if (!touch || !isEnabled())
        return;
    constexpr double leastDrag = 4; // points
    const double x = touch->position(this).x;
    switch (touch->phase()) {
    case display::TouchPhase::Began:
        _grabbedAt = x;
        _thumbAt = thumbPlace();
        _isDragged = false;
        break;
    case display::TouchPhase::Moved:
        _isDragged |= std::abs(x - _grabbedAt) > leastDrag;
        if (_isDragged)
            moveThumb(_thumbAt + x - _grabbedAt);
        break;
    case display::TouchPhase::Ended:
        if (_isDragged)
            choose(thumbPlace() > way() / 2, true);
        else if (hitTest(touch->position(this)))
            choose(!_isSelected, true);
        break;
    case display::TouchPhase::Cancelled:
        slide();
        break;
    default:
        break;
    }
}

void ToggleSwitch::interrupted()
{
    if (_hold.isHeld()) {
        _hold.drop();
        invalidate(Dirty::Selected);
    }
}

// Drawing

void ToggleSwitch::moveThumb(double x)
{
    _thumb->setX(std::clamp(x, 0., way()));
    placeLabels();
}

// Each text is centred in the room on its side of the thumb, and fades out as that room gets smaller.
void ToggleSwitch::placeLabels()
{
    const double height = actualHeight(), thumb = _thumb->width(), room = way(), x = thumbPlace();
    auto place = [&](Label& label, double left) {
        label.setX(left + (room - label.width()) / 2);
        label.setY((height - label.height()) / 2);
    };
    place(*_on, x - room);
    place(*_off, x + thumb);
    const double share = room > 0 ? x / room : 0;
    _on->setAlpha(share);
    _off->setAlpha(1 - share);
}

void ToggleSwitch::draw()
{
    for (Control* part : {static_cast<Control*>(_track.get()), static_cast<Control*>(_thumb.get()),
             static_cast<Control*>(_on.get()), static_cast<Control*>(_off.get())})
        part->validate();
    setMeasuredSize(std::max(_track->width(), _thumb->width() + std::max(_on->width(), _off->width()) + 12),
        std::max(_track->height(), _thumb->height()));
    _track->setSize(actualWidth(), actualHeight());
    _track->validate();
    _thumb->setY((actualHeight() - _thumb->height()) / 2);
    if (!_sliding && !_hold.isHeld())
        _thumb->setX(_isSelected ? way() : 0);
    placeLabels();
}

void ToggleSwitch::describe(Describe<ToggleSwitch>& c)
{
    using T = ToggleSwitch;
    c.base<Control>();
    c.property<&T::isSelected, &T::setSelected>();
    c.property<&T::onText, &T::setOnText>();
    c.property<&T::offText, &T::setOffText>();
    c.part<&T::onRenderer>("onLabelProperties");
    c.part<&T::offRenderer>("offLabelProperties");
    c.part<[](T& toggle) -> Button& { return toggle.track(); }>("onTrackProperties");
    c.part<[](T& toggle) -> Button& { return toggle.thumb(); }>("thumbProperties");
}

}
