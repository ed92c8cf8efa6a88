#include "viewLayout/LayoutGroup.h"
#include "display/Transform.h"
#include "reflect/Describe.h"

namespace ui::controls {

namespace {

// The alignments of both axes. The values are those of HAlign and VAlign.
enum class Place : unsigned char { Start, Center, Middle, End, Flush, Even, Flat, None };

// The size of a child along one axis.
struct Extent {
    double length, pivot; // in the group's coordinates
    bool isMirrored;
};

Extent widthOf(const display::DisplayObject& child)
{
    return {std::abs(child.width()), child.pivotX() * child.scaleX(), child.scaleX() < 0};
}

Extent heightOf(const display::DisplayObject& child)
{
    return {std::abs(child.height()), child.pivotY() * child.scaleY(), child.scaleY() < 0};
}

// The position across the group's direction. Nullopt: the child stays where it is.
std::optional<double> placeAcross(Place place, const Extent& child, double room, double before, double after)
{
    const double mirrored = child.isMirrored ? child.length : 0;
    switch (place) {
    case Place::Start:
        return before + child.pivot + mirrored;
    case Place::Center:
    case Place::Middle:
        return before + child.pivot + (room - before - after - child.length) / 2 + mirrored;
    case Place::End:
        return room + child.pivot - child.length - after + mirrored;
    default:
        return {};
    }
}

}

void LayoutGroup::setPadding(const kit::Padding& padding)
{
    if (_padding.take(padding))
        invalidate(kit::Dirty::Styles);
}

Ref<display::DisplayObject> LayoutGroup::addChildAt(Ref<display::DisplayObject> child, int index)
{
    invalidate(kit::Dirty::Size);
    return Control::addChildAt(std::move(child), index);
}

void LayoutGroup::draw()
{
    const bool hasOtherSize = autoSizeIfNeeded();
    if (hasOtherSize || isInvalid(kit::Dirty::Size))
        doLayout();
}

bool LayoutGroup::autoSizeIfNeeded()
{
    constexpr double far = std::numeric_limits<double>::infinity();
    double left = far, top = far, right = -far, bottom = -far;
    Size sum, largest;
    int count = 0;
    for (int i = 0; i < numChildren(); ++i) {
        display::DisplayObject& child = *childAt(i);
        if (!isVisible(child))
            continue;
        if (auto* control = dynamic_cast<kit::Control*>(&child))
            control->validate();
        const Extent width = widthOf(child), height = heightOf(child);
        sum = {sum.width + width.length, sum.height + height.length};
        largest = {std::max(largest.width, width.length), std::max(largest.height, height.length)};
        left = std::min(left, child.x() - width.pivot);
        top = std::min(top, child.y() - height.pivot);
        right = std::max(right, child.x() + width.length - width.pivot);
        bottom = std::max(bottom, child.y() + height.length - height.pivot);
        ++count;
    }

    const double gaps = count > 0 ? _gap * (count - 1) : 0;
    auto isSpread = [](auto align) { return Place(align) == Place::Flush || Place(align) == Place::Even; };
    _numVisibleChildren = count;
    _contentWidth = largest.width;
    _contentHeight = largest.height;
    if (_direction == GroupDirection::Horizontal)
        _contentWidth = sum.width + (isSpread(_horizontalAlign) ? 0 : gaps);
    else if (_direction == GroupDirection::Vertical)
        _contentHeight = sum.height + (isSpread(_verticalAlign) ? 0 : gaps);
    else if (count > 0) {
        _contentWidth = right - left;
        _contentHeight = bottom - top;
    }
    return setMeasuredSize(_contentWidth + _padding.width(), _contentHeight + _padding.height());
}

// The position of the first child, and the distance between two children.
struct LayoutGroup::Line {
    double begin, space;
};

LayoutGroup::Line LayoutGroup::line(bool isRow) const
{
    const Place place = isRow ? Place(_horizontalAlign) : Place(_verticalAlign);
    const double room = isRow ? explicitWidth() : explicitHeight();
    const double before = isRow ? _padding.left : _padding.top, after = isRow ? _padding.right : _padding.bottom;
    const double behind = room - (isRow ? _contentWidth : _contentHeight); // space that the content doesn't use
    const double free = behind - before - after;
    if (place == Place::Start)
        return {before, _gap};
    if (!isSet(room))
        return {0, _gap};
    switch (place) {
    case Place::Center:
    case Place::Middle:
        return {behind / 2, _gap};
    case Place::End:
        return {isRow ? free : behind - after, _gap}; // rows subtract the padding at both ends; existing layouts rely on that
    case Place::Flush:
        return {before, free / std::max(1, _numVisibleChildren - 1)};
    case Place::Even: {
        const double share = free / std::max(1, _numVisibleChildren);
        return {before + share / 2, share};
    }
    case Place::Flat: {
        const double share = free / (_numVisibleChildren + 1);
        return {before + share, share};
    }
    default:
        return {0, _gap};
    }
}

void LayoutGroup::doLayout()
{
    if (leaveChildrenAlone || _direction == GroupDirection::None)
        return;
    const bool isRow = _direction == GroupDirection::Horizontal;
    auto [place, space] = line(isRow);
    for (int i = 0; i < numChildren(); ++i) {
        display::DisplayObject& child = *childAt(_reverse ? numChildren() - 1 - i : i);
        if (!isVisible(child))
            continue;
        const Extent width = widthOf(child), height = heightOf(child);
        const Extent& along = isRow ? width : height;
        const double next = place + along.pivot + (along.isMirrored ? along.length : 0);
        if (isRow) {
            child.setX(next);
            if (auto y = placeAcross(Place(_verticalAlign), height, actualHeight(), _padding.top, _padding.bottom))
                child.setY(*y);
        } else {
            child.setY(next);
            if (auto x = placeAcross(Place(_horizontalAlign), width, actualWidth(), _padding.left, _padding.right))
                child.setX(*x);
        }
        place += along.length + space;
    }
}

Rect LayoutGroup::getInnerBounds(const display::DisplayObject* space)
{
    if (!isSet(_contentWidth) || !isSet(_contentHeight))
        autoSizeIfNeeded();
    const double right = actualWidth() - _padding.right - (_direction == GroupDirection::Horizontal ? _contentWidth : 0);
    const double bottom = actualHeight() - _padding.bottom - (_direction == GroupDirection::Vertical ? _contentHeight : 0);
    const Rect inner{_padding.left, _padding.top, right - _padding.left, bottom - _padding.top};
    return space == this ? inner : transformTo(space).boundsOf(inner);
}

void LayoutGroup::describe(Describe<LayoutGroup>& c)
{
    using T = LayoutGroup;
    c.base<kit::Control>();
    c.property<&T::direction, &T::setDirection>();
    c.property<&T::gap, &T::setGap>();
    c.property<&T::reverse, &T::setReverse>();
    c.property<&T::skipInvisible, &T::setSkipInvisible>();
    c.property<&T::horizontalAlign, &T::setHorizontalAlign>();
    c.property<&T::verticalAlign, &T::setVerticalAlign>();
    c.field<&T::leaveChildrenAlone>();
    kit::describePadding(c);
    c.property(
        "padding", [](const T& group) { return group.padding().top; },
        [](T& group, double all) {
            group.setPadding({all, all, all, all});
        });
    c.readOnly<&T::contentWidth>();
    c.readOnly<&T::contentHeight>();
    c.readOnly<&T::numVisibleChildren>();
}

}
