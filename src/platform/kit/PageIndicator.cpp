#include "kit/PageIndicator.h"
#include "display/Touch.h"
#include "kit/ChangeEvent.h"
#include "kit/Skins.h"
#include "reflect/Describe.h"

namespace kit {

template <class T> void PageIndicator::change(T& member, T value)
{
    if (std::exchange(member, value) != value)
        invalidate(Dirty::Styles);
}

void PageIndicator::setPageCount(int count)
{
    constexpr int mostPages = 1000;
    change(_count, std::clamp(count, 0, mostPages));
    choose(_selected, false);
}

void PageIndicator::setSelectedIndex(int index)
{
    choose(index, false);
}

void PageIndicator::setDirection(Direction direction)
{
    change(_direction, direction);
}

void PageIndicator::setGap(double gap)
{
    if (std::isfinite(gap))
        change(_gap, gap);
}

void PageIndicator::setPadding(const Padding& padding)
{
    if (_padding.take(padding))
        invalidate(Dirty::Styles);
}

void PageIndicator::setSymbols(Symbol normal, Symbol selected)
{
    _normal = std::move(normal);
    _chosen = std::move(selected);
    invalidate(Dirty::Styles);
}

void PageIndicator::choose(int index, bool byPlayer)
{
    index = std::clamp(index, 0, std::max(0, _count - 1));
    if (std::exchange(_selected, index) == index)
        return;
    invalidate(Dirty::Selected);
    ChangeEvent event(byPlayer);
    dispatch(event);
}

void PageIndicator::touched(const display::TouchEvent& event)
{
    const display::Touch* touch = event.touch(this, display::TouchPhase::Ended);
    if (!touch || !isEnabled() || !hitTest(touch->position(this)))
        return;
    const Point at = touch->position(this);
    int nearest = _selected;
    double least = std::numeric_limits<double>::infinity();
    for (int i = 0; i < numChildren(); ++i) {
        const Rect place = childAt(i)->bounds(this);
        const double distance = std::hypot(place.x + place.width / 2 - at.x, place.y + place.height / 2 - at.y);
        if (distance < least) {
            least = distance;
            nearest = i;
        }
    }
    choose(nearest, true);
}

void PageIndicator::draw()
{
    removeChildren(0, -1, true);
    const bool isAcross = _direction == Direction::Horizontal;
    Size size;
    for (int i = 0; i < _count; ++i) {
        const Symbol& make = i == _selected && _chosen ? _chosen : _normal;
        const Ref<display::DisplayObject> symbol = make ? make() : nullptr;
        if (!symbol)
            continue;
        if (i > 0)
            (isAcross ? size.width : size.height) += _gap;
        addChild(symbol);
        placeAt(*symbol, _padding.left + (isAcross ? size.width : 0), _padding.top + (isAcross ? 0 : size.height));
        size = isAcross ? Size{size.width + symbol->width(), std::max(size.height, symbol->height())}
                        : Size{std::max(size.width, symbol->width()), size.height + symbol->height()};
    }
    setMeasuredSize(size.width + _padding.width(), size.height + _padding.height());
}

void PageIndicator::describe(Describe<PageIndicator>& c)
{
    using T = PageIndicator;
    c.base<Control>();
    c.property<&T::pageCount, &T::setPageCount>();
    c.property<&T::selectedIndex, &T::setSelectedIndex>();
    c.property<&T::direction, &T::setDirection>();
    c.property<&T::gap, &T::setGap>();
    describePadding(c);
}

}
