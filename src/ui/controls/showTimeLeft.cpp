#include "ui/controls/showTimeLeft.h"
#include "core/TimeUtil.h"
#include "display/Filters.h"
#include "ui/controls/OdometerLabel.h"

namespace ui::controls {

void showTimeLeft(OdometerLabel& clock, double milliseconds)
{
    constexpr double over = 0.99, shadow = 10, digitTime = 0.1; // seconds
    if (milliseconds <= over)
        return clock.setVisible(false);
    if (!clock.filter())
        clock.setFilter(make<display::DropShadowFilter>(shadow));
    clock.formatFunction = [](double left) { return util::TimeUtil::clockFormat(left, false); };
    if (clock.visible()) {
        clock.configureStep(1, digitTime);
        return clock.setTargetValue(milliseconds);
    }
    clock.forceValue(milliseconds);
    clock.setVisible(true);
}

}
