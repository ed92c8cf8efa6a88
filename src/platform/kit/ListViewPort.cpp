#include "kit/List.h"

namespace kit {

using display::DisplayObject;
using display::Transform;

Rect ListViewPort::boundsThrough(const Transform& transform) const
{
    Rect bounds;
    for (int i = 0; i < numActiveRenderers(); ++i)
        bounds = bounds.united(childAt(i)->boundsThrough(childAt(i)->placement() * transform));
    return bounds;
}

DisplayObject* ListViewPort::hitTest(Point local)
{
    if (!isOpenTo(local))
        return nullptr;
    for (int i = numActiveRenderers() - 1; i >= 0; --i) {
        if (DisplayObject* hit = childAt(i)->hitTest(childAt(i)->fromParent(local)))
            return hit;
    }
    return nullptr;
}

bool ListViewPort::covers(Point local) const
{
    for (int i = 0; i < numActiveRenderers(); ++i) {
        if (childAt(i)->visible() && childAt(i)->covers(childAt(i)->fromParent(local)))
            return true;
    }
    return false;
}

void ListViewPort::paint(display::Painter& painter)
{
    for (int i = 0; i < numActiveRenderers(); ++i)
        painter.draw(*childAt(i));
}

}
