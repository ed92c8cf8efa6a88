#include "popups/HelpHole.h"
#include "display/Stage.h"
#include "viewLayout/BaseViewUtil.h"

namespace mediator {

HelpHole::HelpHole(const display::DisplayObject& control)
    : area(placeOf(control))
{
    const Point corner = control.toStage({-20, -20});
    area = {corner.x, corner.y, area.width + 25, area.height + 25};
}

// width() and height() already include the control's own scale, so only the scale of its parents is added.
Rect HelpHole::placeOf(const display::DisplayObject& control)
{
    const Point corner = control.toStage({});
    const Point scale = control.parent() ? util::ControlsUtil::getTotalScale(*control.parent()) : Point{1, 1};
    return {corner.x, corner.y, control.width() * scale.x, control.height() * scale.y};
}

void spread(display::DisplayObject& control, const Rect& area)
{
    control.setX(area.x);
    control.setY(area.y);
    control.setWidth(area.width);
    control.setHeight(area.height);
}

std::array<Rect, 4> HelpHole::covers(Size stage) const
{
    auto box = [](double left, double top, double right, double bottom) {
        return Rect{left, top, std::max(0., right - left), std::max(0., bottom - top)};
    };
    const double left = area.x, top = area.y, right = area.x + area.width, bottom = area.y + area.height;
    return {box(0, 0, left, bottom), box(left, 0, stage.width, top), box(right, top, stage.width, stage.height),
        box(0, bottom, right, stage.height)};
}

void HelpHole::cover(view::BaseView& view) const
{
    const auto covers = this->covers(view.stage()->size());
    const char* quads[] = {"leftQuad", "topQuad", "rightQuad", "bottomQuad"};
    for (size_t i = 0; i < covers.size(); ++i) {
        display::DisplayObject* quad = view.getControl(quads[i]);
        if (!quad)
            continue;
        spread(*quad, covers[i]);
        quad->setVisible(true);
        quad->setTouchable(true); // what it covers can't be pressed
    }
}

Point HelpHole::placeFor(Size box, Size stage) const
{
    auto along = [](double begin, double end, double box, double stage) {
        const double place = begin > box ? begin - box : stage - end > box ? end : begin > stage - end ? 0 : stage - box;
        return std::clamp(place, 0., std::max(0., stage - box)); // also if the hole has left the screen
    };
    return {along(area.x, area.x + area.width, box.width, stage.width),
        along(area.y, area.y + area.height, box.height, stage.height)};
}

}
