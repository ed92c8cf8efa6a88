#include "kit/ScrollContainer.h"
#include "reflect/Describe.h"

namespace kit {

ScrollContainer::ScrollContainer()
    : Scroller(make<ScrollContent>())
{
    listen(holder(), display::EventType::EnterFrame, &ScrollContainer::lookForChanges);
}

void ScrollContainer::setLayout(Ref<Layout> layout)
{
    if (layout == _layout || isDisposed())
        return;
    if (_layout)
        ignore(_layout->changed);
    _layout = std::move(layout);
    if (_layout)
        listen(_layout->changed, [this] { invalidate(Dirty::Layout); });
    invalidate(Dirty::Layout);
}

Ref<display::DisplayObject> ScrollContainer::addChildAt(Ref<display::DisplayObject> child, int index)
{
    return holder().addChildAt(std::move(child), index);
}

Ref<display::DisplayObject> ScrollContainer::removeChild(display::DisplayObject& child, bool dispose)
{
    return holder().removeChild(child, dispose);
}

// Children can be added, removed, moved and resized without an event. So this checks for changes in each frame.
void ScrollContainer::lookForChanges()
{
    const uint32_t since = std::exchange(_lookedIn, nextPicture);
    if (holder().changedIn() < since)
        return;
    bool isOther = measured() != _measured;
    if (_layout) {
        isOther = isOther || numChildren() != _sizes.count();
        for (int i = 0; !isOther && i < numChildren(); ++i)
            isOther = sizeOf(*childAt(i)) != _sizes[i];
    }
    if (isOther)
        invalidate(Dirty::Layout);
}

Size ScrollContainer::sizeOf(const display::DisplayObject& child)
{
    return {std::abs(child.width()), std::abs(child.height())};
}

Size ScrollContainer::measured() const
{
    const Rect bounds = holder().bounds(&holder());
    return {std::max(0., bounds.right()), std::max(0., bounds.bottom())};
}

Size ScrollContainer::measureContent(Size view)
{
    const Size content = _layout ? layOutChildren(view) : measured();
    _measured = measured();
    return content;
}

Size ScrollContainer::layOutChildren(Size size)
{
    const Viewport view{{horizontalScrollPosition(), verticalScrollPosition()}, size};
    auto measure = [this](int i) {
        if (auto* control = dynamic_cast<Control*>(childAt(i)))
            control->validate();
        _sizes.set(i, sizeOf(*childAt(i)));
    };
    _sizes = {};
    _sizes.setCount(numChildren());
    for (int i = 0; i < numChildren(); ++i)
        measure(i);
    for (int i = 0; i < numChildren(); ++i) { // a child that is stretched in one direction may need another length in the other
        const Rect place = _layout->place(i, _sizes, view);
        if (_layout->stretches(Direction::Horizontal))
            childAt(i)->setWidth(place.width);
        if (_layout->stretches(Direction::Vertical))
            childAt(i)->setHeight(place.height);
        measure(i);
    }
    for (int i = 0; i < numChildren(); ++i) {
        const Rect place = _layout->place(i, _sizes, view);
        placeAt(*childAt(i), place.x, place.y);
    }
    return _layout->measure(_sizes, view);
}

void ScrollContainer::describe(Describe<ScrollContainer>& c)
{
    c.base<Scroller>();
    c.property<&ScrollContainer::layout, &ScrollContainer::setLayout>();
}

}
