#include "kit/Button.h"
#include "display/Stage.h"
#include "kit/ChangeEvent.h"
#include "kit/Services.h"
#include "kit/TextRenderer.h"
#include "reflect/Describe.h"

namespace kit {

using display::DisplayObject;
using display::EventType;

namespace {

// False if another finger has pressed something that hides or covers the button.
bool isOnTop(const Button& button, const display::Touch& touch)
{
    const DisplayObject* hit = button.stage() ? button.stage()->hitTest(touch.position()) : nullptr;
    return hit && hit->isInside(button);
}

}

Button::~Button() = default;

void Button::disposing()
{
    if (_group)
        _group->forget(*this);
    _group = nullptr;
    Control::disposing();
    _skins.clear();
    _icons.clear();
    _textRenderer = nullptr;
}

// Input

void Button::touched(const display::TouchEvent& event)
{
    if (!isEnabled())
        return;
    const bool wasHeld = _hold.isHeld();
    const display::Touch* touch = _hold.follow(event, *this);
    if (!wasHeld)
        _pointerCheck.cancel();
    if (!touch) {
        if (!wasHeld)
            setState(event.touch(this, display::TouchPhase::Hover) ? ButtonState::Hover : ButtonState::Up);
    } else if (!wasHeld) {
        _hasPointer = _state == ButtonState::Hover;
        _wasLong = false;
        setState(ButtonState::Down);
        countLongPress();
    } else if (touch->isOver())
        release(*touch);
    else if (bool isInside = hitTest(touch->position(this)); isInside != (_state == ButtonState::Down)) {
        setState(isInside ? ButtonState::Down : ButtonState::Up);
        _longPress.cancel();
        if (isInside)
            countLongPress();
    }
}

void Button::countLongPress()
{
    if (_wasLong || !hasListeners(EventType::LongPress))
        return;
    _longPress = later(_longPressDuration, [this] {
        _wasLong = true;
        dispatch(EventType::LongPress);
    });
}

void Button::release(const display::Touch& touch)
{
    _longPress.cancel();
    const bool isInside = touch.phase() == display::TouchPhase::Ended && hitTest(touch.position(this)) && isOnTop(*this, touch);
    setState(isInside && _hasPointer ? ButtonState::Hover : ButtonState::Up);
    if (_state == ButtonState::Hover) {
        // The next frame sends the pointer's position again, unless the pointer has left the window.
        _pointerCheck = afterFrames(1, [this] { setState(ButtonState::Up); });
    }
    if (!isInside || _wasLong)
        return;
    const bool wasSelected = isSelected();
    dispatch(EventType::Triggered);
    if (!_isToggle || isDisposed() || (wasSelected && _group && _group->isSelectionRequired()))
        return;
    _isByPlayer = true;
    setSelected(!wasSelected);
    _isByPlayer = false;
}

void Button::resetTouchState()
{
    _hold.drop();
    _longPress.cancel();
    _pointerCheck.cancel();
    setState(isEnabled() ? ButtonState::Up : ButtonState::Disabled);
}

void Button::interrupted()
{
    resetTouchState();
}

void Button::setEnabled(bool enabled)
{
    if (enabled == isEnabled())
        return;
    Control::setEnabled(enabled);
    resetTouchState();
}

void Button::setState(ButtonState state)
{
    change(_state, state, Dirty::State);
}

void Button::setSelected(bool selected)
{
    const bool byPlayer = std::exchange(_isByPlayer, false);
    if (selected == _isSelected || isDisposed())
        return;
    _isSelected = selected;
    invalidate(Dirty::Selected);
    if (Ref<ToggleGroup> group = _group)
        group->selectionChanged(*this, byPlayer);
    if (selected != _isSelected) // a listener has changed it again, which has sent an event already
        return;
    ChangeEvent event(byPlayer);
    dispatch(event);
}

// Settings

template <class T> void Button::change(T& member, T value, Dirty flags)
{
    if (member == value || isDisposed())
        return;
    member = std::move(value);
    invalidate(flags);
}

void Button::setLabel(std::string_view label)
{
    if (label != _label)
        change(_label, std::string(label), Dirty::Data);
}

void Button::setLongPressDuration(double seconds)
{
    if (seconds >= 0)
        _longPressDuration = seconds;
}

void Button::setLabelFormat(Ref<display::TextFormat> format)
{
    change(_labelFormat, std::move(format), Dirty::Styles);
}

void Button::setDisabledLabelFormat(Ref<display::TextFormat> format)
{
    change(_disabledLabelFormat, std::move(format), Dirty::Styles);
}

void Button::setSelectedLabelFormat(Ref<display::TextFormat> format)
{
    change(_selectedLabelFormat, std::move(format), Dirty::Styles);
}

void Button::setIconPosition(IconPosition position)
{
    change(_iconPosition, position, Dirty::Styles);
}

void Button::setHorizontalAlign(HorizontalAlign align)
{
    change(_horizontalAlign, align, Dirty::Styles);
}

void Button::setVerticalAlign(VerticalAlign align)
{
    change(_verticalAlign, align, Dirty::Styles);
}

void Button::setGap(double gap)
{
    if (isSet(gap))
        change(_gap, gap, Dirty::Styles);
}

void Button::setPadding(const Padding& padding)
{
    if (_padding.take(padding))
        invalidate(Dirty::Styles);
}

void Button::setSkin(ButtonSkin which, Ref<DisplayObject> skin)
{
    if (!isDisposed() && _skins.set(size_t(which), std::move(skin)))
        invalidate(Dirty::Skin);
}

void Button::setIcon(ButtonIcon which, Ref<DisplayObject> icon)
{
    if (!isDisposed() && _icons.set(size_t(which), std::move(icon)))
        invalidate(Dirty::Skin);
}

// Drawing

void Button::refreshSkin()
{
    const size_t state = size_t(_state), selected = size_t(ButtonSkin::DefaultSelected);
    if (_isSelected)
        _skins.show(*this, 0, {selected + state, selected, state, 0});
    else
        _skins.show(*this, 0, {state, 0});
}

void Button::refreshIcon()
{
    using enum ButtonIcon;
    constexpr size_t plain[] = {size_t(Up), size_t(Hover), size_t(Down), size_t(Disabled)};
    constexpr size_t selected = size_t(SelectedUp) - size_t(Up);
    const size_t state = plain[size_t(_state)];
    if (_isSelected)
        _icons.show(*this, numChildren(), {selected + state, size_t(DefaultSelected), state, size_t(Default)});
    else
        _icons.show(*this, numChildren(), {state, size_t(Default)});
}

TextRenderer& Button::textRenderer()
{
    if (!_textRenderer) {
        _textRenderer = Services::current().makeTextRenderer();
        _textRenderer->setTouchable(false);
        addChild(_textRenderer);
    }
    return *_textRenderer;
}

void Button::refreshLabel()
{
    if (_label.empty() && !_textRenderer)
        return;
    TextRenderer& renderer = textRenderer();
    const Ref<display::TextFormat>& special = _state == ButtonState::Disabled ? _disabledLabelFormat
        : _isSelected                                                         ? _selectedLabelFormat
                                                                              : _labelFormat;
    if (const Ref<display::TextFormat>& format = special ? special : _labelFormat)
        renderer.setTextFormat(format);
    if (isInvalid(Dirty::TextRenderer)) // formats may have changed in place
        renderer.invalidate(Dirty::Styles);
    renderer.setEnabled(isEnabled());
    renderer.setText(_label);
    renderer.setVisible(!_label.empty());
}

void Button::draw()
{
    constexpr Dirty looks = Dirty::Skin | Dirty::State | Dirty::Selected;
    constexpr Dirty words = Dirty::Data | Dirty::Styles | Dirty::TextRenderer;
    if (isInvalid(looks)) {
        refreshSkin();
        refreshIcon();
    }
    if (isInvalid(looks | words))
        refreshLabel();
    if (autoSize() || isInvalid(looks | words | Dirty::Size))
        layOut();
}

bool Button::autoSize()
{
    const DisplayObject* icon = _icons.shown();
    Size content;
    if (icon)
        content = {std::abs(icon->width()), std::abs(icon->height())};
    if (!_label.empty()) {
        const double gap = icon && std::isfinite(_gap) ? _gap : 0;
        // The label gets the room that the icon leaves, so that a long label shrinks.
        Size room{(isSet(explicitWidth()) ? explicitWidth() : maxWidth()) - _padding.width(),
            (isSet(explicitHeight()) ? explicitHeight() : maxHeight()) - _padding.height()};
        double Size::*along = isIconBeside() ? &Size::width : &Size::height;
        double Size::*across = isIconBeside() ? &Size::height : &Size::width;
        room.*along -= content.*along + gap;
        _textRenderer->setMaxWidth(std::max(0., room.width));
        _textRenderer->setMaxHeight(std::max(0., room.height));
        const Size text = _textRenderer->measureText();
        content.*along += gap + text.*along;
        content.*across = std::max(content.*across, text.*across);
    }
    const Size least = _skins.ownSize();
    return setMeasuredSize(
        std::max(least.width, content.width + _padding.width()), std::max(least.height, content.height + _padding.height()));
}

void Button::layOut()
{
    _skins.stretch({0, 0, actualWidth(), actualHeight()});
    DisplayObject* text = _label.empty() ? nullptr : _textRenderer.get();
    if (text)
        _textRenderer->validate();
    const Rect room{_padding.left, _padding.top, actualWidth() - _padding.width(), actualHeight() - _padding.height()};
    auto across = [&](const DisplayObject& object) {
        return isIconBeside() ? room.y + aligned(_verticalAlign, room.height, std::abs(object.height()))
                              : room.x + aligned(_horizontalAlign, room.width, std::abs(object.width()));
    };
    auto length = [&](const DisplayObject* object) {
        return !object ? 0 : std::abs(isIconBeside() ? object->width() : object->height());
    };
    const bool isIconFirst = _iconPosition == IconPosition::Left || _iconPosition == IconPosition::Top;
    DisplayObject* const first = isIconFirst ? _icons.shown() : text;
    DisplayObject* const second = isIconFirst ? text : _icons.shown();
    const double lengths = length(first) + length(second), roomAlong = isIconBeside() ? room.width : room.height;
    const double gap = !first || !second ? 0 : std::isfinite(_gap) ? _gap : std::max(0., roomAlong - lengths);
    double along = isIconBeside() ? room.x + aligned(_horizontalAlign, roomAlong, lengths + gap)
                                  : room.y + aligned(_verticalAlign, roomAlong, lengths + gap);
    for (DisplayObject* object : {first, second}) {
        if (!object)
            continue;
        isIconBeside() ? placeAt(*object, along, across(*object)) : placeAt(*object, across(*object), along);
        along += length(object) + gap;
    }
}

double Button::skinWidth() const
{
    return _skins.shown() ? std::abs(_skins.shown()->width()) : actualWidth();
}

double Button::skinHeight() const
{
    return _skins.shown() ? std::abs(_skins.shown()->height()) : actualHeight();
}

// Radio buttons

Radio::Radio()
{
    setToggle(true);
    listen(*this, EventType::AddedToStage, &Radio::joinSiblings);
}

void Radio::joinSiblings()
{
    if (group() && (group() != _shared.get() || _sharedWith == parent()))
        return;
    _sharedWith = parent();
    _shared = nullptr;
    for (int i = 0; i < parent()->numChildren() && !_shared; ++i) {
        const auto* sibling = dynamic_cast<Radio*>(parent()->childAt(i));
        if (sibling && sibling != this && sibling->_sharedWith == parent() && sibling->group() == sibling->_shared.get())
            _shared = sibling->_shared;
    }
    const Ref<ToggleGroup> group = _shared ? Ref(_shared.get()) : make<ToggleGroup>();
    _shared = group;
    group->add(*this);
}

// Description for data

namespace {

template <ButtonSkin which> void describeSkin(Describe<Button>& c, std::string_view name)
{
    c.property(
        name, [](const Button& button) { return button.skin(which); },
        [](Button& button, Ref<DisplayObject> skin) { button.setSkin(which, std::move(skin)); });
}

template <ButtonIcon which> void describeIcon(Describe<Button>& c, std::string_view name)
{
    c.property(
        name, [](const Button& button) { return button.icon(which); },
        [](Button& button, Ref<DisplayObject> icon) { button.setIcon(which, std::move(icon)); });
}

}

void Button::describe(Describe<Button>& c)
{
    using T = Button;
    c.base<Control>();
    c.property<&T::label, &T::setLabel>();
    c.property<&T::isToggle, &T::setToggle>();
    c.property<&T::isSelected, &T::setSelected>();
    c.property<&T::state, &T::setState>();
    c.property<&T::longPressDuration, &T::setLongPressDuration>();
    c.part<&T::textRenderer>("labelProperties");
    c.property<&T::labelFormat, &T::setLabelFormat>();
    c.property<&T::disabledLabelFormat, &T::setDisabledLabelFormat>();
    c.property<&T::selectedLabelFormat, &T::setSelectedLabelFormat>();
    c.property<&T::iconPosition, &T::setIconPosition>();
    c.property<&T::horizontalAlign, &T::setHorizontalAlign>();
    c.property<&T::verticalAlign, &T::setVerticalAlign>();
    c.property<&T::gap, &T::setGap>();
    describePadding(c);

    describeSkin<ButtonSkin::Default>(c, "defaultSkin");
    describeSkin<ButtonSkin::Hover>(c, "hoverSkin");
    describeSkin<ButtonSkin::Down>(c, "downSkin");
    describeSkin<ButtonSkin::Disabled>(c, "disabledSkin");
    describeSkin<ButtonSkin::DefaultSelected>(c, "defaultSelectedSkin");
    describeSkin<ButtonSkin::SelectedHover>(c, "selectedHoverSkin");
    describeSkin<ButtonSkin::SelectedDown>(c, "selectedDownSkin");
    describeSkin<ButtonSkin::SelectedDisabled>(c, "selectedDisabledSkin");
    describeIcon<ButtonIcon::Default>(c, "defaultIcon");
    describeIcon<ButtonIcon::DefaultSelected>(c, "defaultSelectedIcon");
    describeIcon<ButtonIcon::Up>(c, "upIcon");
    describeIcon<ButtonIcon::Down>(c, "downIcon");
    describeIcon<ButtonIcon::Hover>(c, "hoverIcon");
    describeIcon<ButtonIcon::Disabled>(c, "disabledIcon");
    describeIcon<ButtonIcon::SelectedUp>(c, "selectedUpIcon");
    describeIcon<ButtonIcon::SelectedDown>(c, "selectedDownIcon");
    describeIcon<ButtonIcon::SelectedHover>(c, "selectedHoverIcon");
    describeIcon<ButtonIcon::SelectedDisabled>(c, "selectedDisabledIcon");
}

}
