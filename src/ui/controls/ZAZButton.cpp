#include "ui/controls/ZAZButton.h"
#include "display/Painter.h"
#include "reflect/Describe.h"
#include "sounds/Presses.h"
#include "time/Tween.h"
#include "ui/controls/LocLabel.h"

namespace ui::controls {

using display::EventType;

ZAZButton::ZAZButton(service::StatsController* stats, std::string id)
    : _counters(stats, std::move(id))
{
    setUseHandCursor(true);
    listen(*this, EventType::AddedToStage, [this] { _counters.enter(*this, ControlCounters::WithView); });
    listen(*this, EventType::Triggered, [] { sounds::Presses::pressed(); });
}

void ZAZButton::setLabel(std::string_view text)
{
    setPlainText(text.empty() ? std::string() : _content.read(text, "ZAZButton", id()));
}

void ZAZButton::setTranslation(util::i18n::Translation translation)
{
    _content.translation = std::move(translation);
    if (!_content.translation.isEmpty())
        setPlainText(_content.shown());
}

void ZAZButton::setData(std::vector<Value> data)
{
    _content.data = std::move(data);
    if (!_content.translation.isEmpty())
        setPlainText(_content.shown());
}

void ZAZButton::setTextureScale(double scale)
{
    if (!_scale.set(scale))
        return;
    for (int which = 0; which <= int(kit::ButtonSkin::SelectedDisabled); ++which)
        _scale.applyTo(skin(kit::ButtonSkin(which)).get());
}

void ZAZButton::setSkin(kit::ButtonSkin which, Ref<display::DisplayObject> skin)
{
    _scale.applyTo(skin.get());
    Button::setSkin(which, std::move(skin));
}

void ZAZButton::refreshSkin()
{
    constexpr double downTime = 0.06, upTime = 0.3, atOnce = 0.5; // seconds; short taps must be visible too
    Button::refreshSkin();
    if (std::exchange(_isDown, state() == kit::ButtonState::Down) == _isDown)
        return;
    if (_giving)
        _giving->kill();
    auto give = [this](double depth) {
        _depth = depth;
        changed();
    };
    _giving = Tween::number(_isDown ? atOnce : std::max(_depth, atOnce), _isDown, _isDown ? downTime : upTime, bind(give),
        {.ease = _isDown ? ease::quadOut : ease::backOut});
}

void ZAZButton::paint(display::Painter& painter)
{
    constexpr double deepest = 0.07;
    if (_depth != 0) {
        const double scale = 1 - deepest * _depth;
        painter.place({scale, 0, 0, scale, actualWidth() / 2 * (1 - scale), actualHeight() / 2 * (1 - scale)});
    }
    Button::paint(painter);
}

void ZAZButton::describe(Describe<ZAZButton>& c)
{
    using T = ZAZButton;
    c.base<Button>();
    c.property<&T::plainText, &T::setPlainText>();
    c.property<&T::translation, &T::setTranslation>();
    c.property<&T::data, &T::setData>();
    c.property<&T::unlocalizedWarning, &T::setUnlocalizedWarning>();
    c.property<&T::textureScale, &T::setTextureScale>();
    c.operation<&T::setData>();
    c.operation<&T::resetCurrentTouchState>();
}

void ZAZButtonToggle::setSelected(bool selected)
{
    setLabel(selected ? "{UI.settingsON}" : "{UI.settingsOFF}");
    ZAZButton::setSelected(selected);
}

ZAZRadioButton::ZAZRadioButton(service::StatsController* stats, std::string id)
    : _counters(stats, std::move(id))
{
    setUseHandCursor(true);
    listen(*this, EventType::AddedToStage, [this] { _counters.enter(*this, ControlCounters::Alone); });
}

Tooltipped::~Tooltipped() = default;

void ButtonWithTooltip::describe(Describe<ButtonWithTooltip>& c)
{
    c.base<ZAZButton>();
    c.fields<&ButtonWithTooltip::tooltipText, &ButtonWithTooltip::tooltip>();
}

void RadioButtonWithTooltip::describe(Describe<RadioButtonWithTooltip>& c)
{
    c.base<ZAZRadioButton>();
    c.fields<&RadioButtonWithTooltip::tooltipText, &RadioButtonWithTooltip::tooltip>();
}

}
