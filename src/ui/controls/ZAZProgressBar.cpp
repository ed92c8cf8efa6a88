#include "ui/controls/ZAZProgressBar.h"
#include "display/Quad.h"
#include "kit/FillingImage.h"
#include "reflect/Describe.h"

namespace ui::controls {

void ZAZProgressBar::setColor(Color color)
{
    display::DisplayObject* fill = currentFill();
    if (auto* image = dynamic_cast<display::Quad*>(fill))
        image->setColor(color);
    else if (auto* image = dynamic_cast<kit::FillingImage*>(fill))
        image->setColor(color);
}

void ZAZProgressBar::describe(Describe<ZAZProgressBar>& c)
{
    c.base<ProgressBar>();
    c.property(
        "color", [](const ZAZProgressBar&) { return Color(); }, [](ZAZProgressBar& bar, Color color) { bar.setColor(color); });
}

}
