#pragma once
#include "kit/Label.h"
#include "reflect/Names.h"
#include "ui/controls/ZAZButton.h"

namespace ui::controls {

enum class TooltipAlign : unsigned char { Left, Top, Bottom, Right };
enum class TooltipMode : unsigned char { Auto, Manual };

// A button with a short text beside it, shown while the mouse rests on the button or when code asks for it.
class ZAZTooltipButton : public ZAZButton {
public:
    explicit ZAZTooltipButton(service::StatsController* = nullptr, std::string id = {});

    kit::Label& tooltip() { return *_tooltip; }
    void setTooltipLabel(std::string_view); // a text or a translation key, without the data, which must be set again
    const util::i18n::Translation& tooltipTranslation() const { return _content.translation; }
    void setTooltipTranslation(util::i18n::Translation);
    void setTooltipData(std::vector<Value>);

    TooltipAlign tooltipAlign() const { return _align; } // the side of the button
    void setTooltipAlign(TooltipAlign);
    double tooltipPadding() const { return _padding; } // distance to the button
    void setTooltipPadding(double);
    TooltipMode tooltipMode() const { return _mode; }
    void setTooltipMode(TooltipMode);
    bool tooltipVisible() const { return _isWanted; } // in the manual mode
    void setTooltipVisible(bool);
    const Ref<display::Filter>& tooltipFilter() const { return _tooltip->filter(); }
    void setTooltipFilter(Ref<display::Filter>);

    void touched(const display::TouchEvent&) override;
    static void describe(Describe<ZAZTooltipButton>&);

protected:
    void draw() override;
    void interrupted() override;

private:
    void showTooltipText(const std::string&);
    void placeTooltip();

    const Ref<kit::Label> _tooltip;
    TranslatedText _content;
    TooltipAlign _align = TooltipAlign::Left;
    TooltipMode _mode = TooltipMode::Auto;
    double _padding = 0;
    bool _isWanted = false;
};

}

template <> inline constexpr auto Names<ui::controls::TooltipAlign> = texts("left", "top", "bottom", "right");
template <> inline constexpr auto Names<ui::controls::TooltipMode> = texts("auto", "manual");
