#pragma once
#include "kit/Button.h"
#include "time/Animation.h"
#include "ui/controls/ControlCounters.h"
#include "ui/controls/SkinScale.h"
#include "ui/controls/TranslatedText.h"

namespace ui::controls {

class LocLabel;

// The standard button of all screens. Its label is translated, and its use is counted in statistics.
class ZAZButton : public kit::Button {
public:
    explicit ZAZButton(service::StatsController* = nullptr, std::string id = {});

    void setLabel(std::string_view) override; // without the data, which must be set again; an empty label keeps the translation
    std::string plainText() const { return label(); }
    void setPlainText(std::string_view text) override { Button::setLabel(text); }
    const util::i18n::Translation& translation() const { return _content.translation; }
    void setTranslation(util::i18n::Translation); // an empty translation keeps the shown text
    const std::vector<Value>& data() const { return _content.data; }
    void setData(std::vector<Value>);
    bool unlocalizedWarning() const { return _content.unlocalizedWarning; }
    void setUnlocalizedWarning(bool warns) { _content.unlocalizedWarning = warns; }

    double textureScale() const { return _scale.shown(skin(kit::ButtonSkin::Default).get()); }
    void setTextureScale(double);
    void setSkin(kit::ButtonSkin, Ref<display::DisplayObject>) override;

    void paint(display::Painter&) override; // a pressed button shrinks and springs back; this only affects painting

    void resetCurrentTouchState() { resetTouchState(); } // when the button isn't pressed or hovered any more
    const std::string& id() const { return _counters.id; } // in statistics
    void setId(std::string id) { _counters.id = std::move(id); } // before the button appears
    static void describe(Describe<ZAZButton>&);

protected:
    void refreshSkin() override;

private:
    TranslatedText _content;
    SkinScale _scale;
    ControlCounters _counters;
    Ref<Animation> _giving;
    double _depth = 0; // 1: pressed down
    bool _isDown = false;
};

// A button that can be switched on and off, with its state as the label.
class ZAZButtonToggle : public ZAZButton {
public:
    using ZAZButton::ZAZButton;
    void setSelected(bool) override;
};

class ZAZRadioButton : public kit::Radio {
public:
    explicit ZAZRadioButton(service::StatsController* = nullptr, std::string id = {});

private:
    ControlCounters _counters;
};

// Marks a control that can't do without loaded resources.
class INeedResources {
protected:
    ~INeedResources() = default;
};

// For buttons that have a tooltip. The code that shows the tooltip also places it.
class Tooltipped {
public:
    std::string tooltipText;
    Ref<LocLabel> tooltip;

protected:
    ~Tooltipped();
};

class ButtonWithTooltip : public ZAZButton, public Tooltipped {
public:
    using ZAZButton::ZAZButton;
    static void describe(Describe<ButtonWithTooltip>&);
};

class RadioButtonWithTooltip : public ZAZRadioButton, public Tooltipped {
public:
    using ZAZRadioButton::ZAZRadioButton;
    static void describe(Describe<RadioButtonWithTooltip>&);
};

}
