#include "hud/MiniMenuView.h"
#include "reflect/Describe.h"

namespace ui::controls {

MiniMenuView::MiniMenuView()
    : BaseView("hud/hudMiniMenu.json")
{
    _showActivity = false;
}

void MiniMenuView::anchorBadge(kit::Control* badge)
{
    if (!badge)
        return;
    if (badge->pivotX() == 0)
        badge->setX(badge->x() + badge->width());
    badge->setPivotX(badge->actualWidth());
}

void MiniMenuView::showCount(const char* name, const char* badge, uint32_t count)
{
    setContextValue(name, count);
    if (!removed())
        later(0.001, [this, badge] { anchorBadge(getButton(badge, true)); });
}

void MiniMenuView::describe(Describe<MiniMenuView>& c)
{
    c.base<BaseView>();
}

}
