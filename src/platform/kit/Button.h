#pragma once
#include "display/text/TextFormat.h"
#include "kit/Align.h"
#include "kit/Control.h"
#include "kit/Hold.h"
#include "kit/Padding.h"
#include "kit/Skins.h"
#include "kit/Toggles.h"

namespace kit {

enum class ButtonState : unsigned char { Up, Hover, Down, Disabled };
// In the order of their names in data: "defaultSkin", "hoverSkin" ...
enum class ButtonSkin : unsigned char {
    Default,
    Hover,
    Down,
    Disabled,
    DefaultSelected,
    SelectedHover,
    SelectedDown,
    SelectedDisabled
};
enum class ButtonIcon : unsigned char {
    Default,
    DefaultSelected,
    Up,
    Down,
    Hover,
    Disabled,
    SelectedUp,
    SelectedDown,
    SelectedHover,
    SelectedDisabled
};
enum class IconPosition : unsigned char { Left, Right, Top, Bottom };

// Sends "triggered" when a press ends inside. If it has listeners for "longPress", a press that is held sends that instead. A
// toggle also changes its selection, after the listeners of "triggered".
class Button : public Control, public Toggle {
public:
    const std::string& label() const { return _label; }
    virtual void setLabel(std::string_view);
    virtual void setPlainText(std::string_view text) { setLabel(text); } // as it is, also on buttons that translate
    TextRenderer& textRenderer(); // of the label; created at the first call

    ButtonState state() const { return _state; }
    void setState(ButtonState);
    bool isToggle() const { return _isToggle; }
    void setToggle(bool isToggle) { _isToggle = isToggle; }
    bool isSelected() const override { return _isSelected; }
    void setSelected(bool) override;
    const Ref<ToggleGroup>& group() const { return _group; }
    void setEnabled(bool) override;
    double longPressDuration() const { return _longPressDuration; }
    void setLongPressDuration(double seconds);

    // If a state has no skin or icon, the default one for the same selection is used, then that of the unselected state, then the
    // default. One object may serve several states.
    const Ref<display::DisplayObject>& skin(ButtonSkin which) const { return _skins[size_t(which)]; }
    virtual void setSkin(ButtonSkin, Ref<display::DisplayObject>);
    const Ref<display::DisplayObject>& icon(ButtonIcon which) const { return _icons[size_t(which)]; }
    void setIcon(ButtonIcon, Ref<display::DisplayObject>);

    // A state without a format uses labelFormat. Without that the text renderer keeps its own format.
    const Ref<display::TextFormat>& labelFormat() const { return _labelFormat; }
    void setLabelFormat(Ref<display::TextFormat>);
    const Ref<display::TextFormat>& disabledLabelFormat() const { return _disabledLabelFormat; }
    void setDisabledLabelFormat(Ref<display::TextFormat>);
    const Ref<display::TextFormat>& selectedLabelFormat() const { return _selectedLabelFormat; }
    void setSelectedLabelFormat(Ref<display::TextFormat>);

    IconPosition iconPosition() const { return _iconPosition; } // beside the label
    void setIconPosition(IconPosition);
    HorizontalAlign horizontalAlign() const { return _horizontalAlign; }
    void setHorizontalAlign(HorizontalAlign);
    VerticalAlign verticalAlign() const { return _verticalAlign; }
    void setVerticalAlign(VerticalAlign);
    double gap() const { return _gap; } // between icon and label; an infinite one pushes them to the edges
    void setGap(double);
    const Padding& padding() const { return _padding; }
    void setPadding(const Padding&);

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<Button>&);

protected:
    ~Button() override;
    void disposing() override;
    void draw() override;
    void interrupted() override;
    bool ownsItsArea() const override { return true; }

    virtual void refreshSkin(); // chooses and shows the skin of the present state
    double skinWidth() const; // as it is drawn now
    double skinHeight() const;
    void resetTouchState(); // forgets press and hover

private:
    friend class ToggleGroup;
    template <class T> void change(T& member, T value, Dirty);
    void release(const display::Touch&);
    void countLongPress();
    void refreshIcon();
    void refreshLabel();
    bool autoSize();
    void layOut();
    bool isIconBeside() const { return _iconPosition <= IconPosition::Right; }

    std::string _label;
    Ref<TextRenderer> _textRenderer;
    Ref<display::TextFormat> _labelFormat, _disabledLabelFormat, _selectedLabelFormat;

    Skins _skins{8}, _icons{10};
    IconPosition _iconPosition = IconPosition::Left;
    HorizontalAlign _horizontalAlign = HorizontalAlign::Center;
    VerticalAlign _verticalAlign = VerticalAlign::Middle;
    double _gap = 0;
    Padding _padding;

    ButtonState _state = ButtonState::Up;
    bool _isToggle = false, _isSelected = false;
    Ref<ToggleGroup> _group;

    Hold _hold;
    double _longPressDuration = 0.5;
    Call _longPress, _pointerCheck;
    bool _wasLong = false; // "longPress" was sent: the release triggers nothing
    bool _hasPointer = false; // it is pressed with a mouse, because it was hovered over before
    bool _isByPlayer = false;
};

// A checkbox: a toggle for which the theme has a look of its own.
class Check : public Button {
public:
    Check() { setToggle(true); }
};

// A radio button. Without a group it shares one with the other radio buttons in its parent.
class Radio : public Button {
public:
    Radio();

private:
    void joinSiblings();
    Weak<ToggleGroup> _shared; // the group of the radio buttons in _sharedWith
    Weak<display::Container> _sharedWith;
};

}

template <> inline constexpr auto Names<kit::ButtonState> = texts("up", "hover", "down", "disabled");
template <> inline constexpr auto Names<kit::IconPosition> = texts("left", "right", "top", "bottom");
