#include "kit/ScrollContainer.h"
#include "reflect/Describe.h"

namespace kit {

ScrollContainer::ScrollContainer()
    : Scroller(make<ScrollContent>())
{
    listen(holder(), display::EventType::EnterFrame, &ScrollContainer::lookForChanges);
}

Ref<display::DisplayObject> ScrollContainer::addChildAt(Ref<display::DisplayObject> child, int index)
{
    return holder().addChildAt(std::move(child), index);
}

Ref<display::DisplayObject> ScrollContainer::removeChild(display::DisplayObject& child, bool dispose)
{
    return holder().removeChild(child, dispose);
}

Size ScrollContainer::contentSize() const
{
    const Rect bounds = holder().bounds(&holder());
    return {std::max(0., bounds.right()), std::max(0., bounds.bottom())};
}

// Children come, go, move and grow without a word to their parent.
void ScrollContainer::lookForChanges()
{
    const uint32_t since = std::exchange(_lookedIn, nextPicture);
    if (holder().changedIn() >= since && contentSize() != _measured)
        invalidate(Dirty::Layout);
}

Size ScrollContainer::measureContent(Size)
{
    return _measured = contentSize();
}

void ScrollContainer::describe(Describe<ScrollContainer>& c)
{
    c.base<Scroller>();
}

}
