#include "ui/controls/ZAZTooltipButton.h"
#include "display/Filters.h"
#include "display/Touch.h"
#include "kit/Label.h"
#include "kit/TextRenderer.h"
#include "reflect/Describe.h"

namespace ui::controls {

using kit::Dirty;

ZAZTooltipButton::ZAZTooltipButton(service::StatsController* stats, std::string id)
    : ZAZButton(stats, std::move(id))
    , _tooltip(make<kit::Label>())
{
    _tooltip->setTouchable(false);
    _tooltip->setVisible(false);
    addChild(_tooltip);
}

void ZAZTooltipButton::showTooltipText(const std::string& text)
{
    _tooltip->setText(text);
    invalidate(Dirty::Data);
}

void ZAZTooltipButton::setTooltipLabel(std::string_view text)
{
    _content.unlocalizedWarning = unlocalizedWarning();
    showTooltipText(_content.read(text, "ZAZTooltipButton", id(), "tooltip label"));
}

void ZAZTooltipButton::setTooltipTranslation(util::i18n::Translation translation)
{
    _content.translation = std::move(translation);
    if (!_content.translation.isEmpty())
        showTooltipText(_content.shown());
}

void ZAZTooltipButton::setTooltipData(std::vector<Value> data)
{
    _content.data = std::move(data);
    if (!_content.translation.isEmpty())
        showTooltipText(_content.shown());
}

void ZAZTooltipButton::setTooltipAlign(TooltipAlign align)
{
    if (std::exchange(_align, align) != align)
        invalidate(Dirty::Size);
}

void ZAZTooltipButton::setTooltipPadding(double padding)
{
    if (isSet(padding) && std::exchange(_padding, padding) != padding)
        invalidate(Dirty::Size);
}

void ZAZTooltipButton::setTooltipMode(TooltipMode mode)
{
    if (std::exchange(_mode, mode) != mode)
        _tooltip->setVisible(mode == TooltipMode::Manual && _isWanted);
}

void ZAZTooltipButton::setTooltipVisible(bool visible)
{
    _isWanted = visible;
    if (_mode == TooltipMode::Manual)
        _tooltip->setVisible(visible);
}

void ZAZTooltipButton::setTooltipFilter(Ref<display::Filter> filter)
{
    _tooltip->setFilter(std::move(filter));
}

void ZAZTooltipButton::touched(const display::TouchEvent& event)
{
    ZAZButton::touched(event);
    if (_mode == TooltipMode::Auto)
        _tooltip->setVisible(event.touch(this, display::TouchPhase::Hover));
}

void ZAZTooltipButton::interrupted()
{
    ZAZButton::interrupted();
    if (_mode == TooltipMode::Auto)
        _tooltip->setVisible(false);
}

void ZAZTooltipButton::draw()
{
    ZAZButton::draw();
    placeTooltip();
}

void ZAZTooltipButton::placeTooltip()
{
    _tooltip->validate();
    const double width = _tooltip->width(), height = _tooltip->height();
    const bool isBeside = _align == TooltipAlign::Left || _align == TooltipAlign::Right;
    double x = (skinWidth() - width) / 2, y = (skinHeight() - height) / 2;
    if (isBeside)
        x = _align == TooltipAlign::Left ? -width - _padding : skinWidth() + _padding;
    else
        y = _align == TooltipAlign::Top ? -height - _padding : skinHeight() + _padding;
    _tooltip->setX(x);
    _tooltip->setY(y);
}

void ZAZTooltipButton::describe(Describe<ZAZTooltipButton>& c)
{
    using T = ZAZTooltipButton;
    c.base<ZAZButton>();
    c.part<[](T& button) -> kit::TextRenderer& { return button.tooltip().textRenderer(); }>("tooltipLabelProperties");
    c.writeOnly<&T::setTooltipLabel>("tooltipLabel");
    c.writeOnly<&T::setTooltipData>("tooltipData");
    c.property<&T::tooltipTranslation, &T::setTooltipTranslation>();
    c.property<&T::tooltipAlign, &T::setTooltipAlign>();
    c.property<&T::tooltipPadding, &T::setTooltipPadding>();
    c.property<&T::tooltipMode, &T::setTooltipMode>();
    c.property<&T::tooltipVisible, &T::setTooltipVisible>();
    c.property<&T::tooltipFilter, &T::setTooltipFilter>();
    c.operation<&T::setTooltipData>();
}

}
