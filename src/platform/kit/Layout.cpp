#include "kit/Layout.h"
#include "reflect/Describe.h"

namespace kit {

namespace {

// A box that is given by its lengths along a direction and across it.
Rect box(Direction direction, double begin, double beside, double length, double thickness)
{
    return direction == Direction::Horizontal ? Rect{begin, beside, length, thickness} : Rect{beside, begin, thickness, length};
}
double edge(Direction direction, const Padding& padding)
{
    return direction == Direction::Horizontal ? padding.left : padding.top;
}
double edges(Direction direction, const Padding& padding)
{
    return direction == Direction::Horizontal ? padding.width() : padding.height();
}

template <class Align> double placed(Align align, double room, double length)
{
    return align == Align::Justify ? 0 : aligned(align, room, length);
}

// The first index for which isReached is true; it must also be true for all later ones. Returns `count` if there is none.
template <class F> int firstOf(int count, F isReached)
{
    int low = 0;
    while (low < count) {
        const int middle = low + (count - low) / 2;
        if (isReached(middle))
            count = middle;
        else
            low = middle + 1;
    }
    return low;
}

}

void Layout::setPadding(const Padding& padding)
{
    if (_padding.take(padding))
        changed.dispatch();
}

double Layout::alignedAlong(Direction direction, double room, double length) const
{
    if (!(room > length))
        return 0;
    return direction == Direction::Horizontal ? placed(_horizontalAlign, room, length) : placed(_verticalAlign, room, length);
}

void Layout::describe(Describe<Layout>& c)
{
    using T = Layout;
    c.property<&T::gap, &T::setGap>();
    describePadding(c);
    c.property<&T::horizontalAlign, &T::setHorizontalAlign>();
    c.property<&T::verticalAlign, &T::setVerticalAlign>();
    c.property<&T::useVirtualLayout, &T::setUseVirtualLayout>();
    c.property<&T::typicalItemWidth, &T::setTypicalItemWidth>();
    c.property<&T::typicalItemHeight, &T::setTypicalItemHeight>();
}

// Lines

// The length of all rows together.
double LineLayout::length(const RowSizes& sizes) const
{
    return along(_direction, sizes.before(sizes.count())) + std::max(0, sizes.count() - 1) * gap();
}

double LineLayout::start(const RowSizes& sizes, const Viewport& view) const
{
    const double room = along(_direction, view.size) - edges(_direction, padding());
    return edge(_direction, padding()) + alignedAlong(_direction, room, length(sizes));
}

double LineLayout::begin(int index, const RowSizes& sizes) const
{
    return along(_direction, sizes.before(index)) + index * gap();
}

bool LineLayout::stretches(Direction direction) const
{
    if (direction == _direction)
        return false;
    return direction == Direction::Horizontal ? horizontalAlign() == HorizontalRowAlign::Justify
                                              : verticalAlign() == VerticalRowAlign::Justify;
}

Size LineLayout::measure(const RowSizes& sizes, const Viewport& view) const
{
    const Direction beside = across(_direction);
    double thickness = sizes.count() > 0 ? along(beside, sizes.largest()) : 0;
    if (stretches(beside) && isSet(along(beside, view.size)))
        thickness = along(beside, view.size) - edges(beside, padding());
    const Rect all = box(_direction, 0, 0, length(sizes) + edges(_direction, padding()), thickness + edges(beside, padding()));
    return {all.width, all.height};
}

Range LineLayout::visible(const RowSizes& sizes, const Viewport& view) const
{
    const double from = along(_direction, view.position) - start(sizes, view), to = from + along(_direction, view.size);
    if (!isSet(to))
        return {0, sizes.count()};
    return {firstOf(sizes.count(), [&](int i) { return begin(i + 1, sizes) - gap() > from; }),
        firstOf(sizes.count(), [&](int i) { return begin(i, sizes) >= to; })};
}

Rect LineLayout::place(int index, const RowSizes& sizes, const Viewport& view) const
{
    const Direction beside = across(_direction);
    const Size own = sizes[index];
    const double widest = along(beside, sizes.largest()), seen = along(beside, view.size) - edges(beside, padding());
    const double room = seen > widest ? seen : widest;
    const double thickness = stretches(beside) ? isSet(seen) ? std::max(0., seen) : widest : along(beside, own);
    return box(_direction, start(sizes, view) + begin(index, sizes),
        edge(beside, padding()) + alignedAlong(beside, room, thickness), along(_direction, own), thickness);
}

Point LineLayout::scrollFor(int index, const RowSizes& sizes, const Viewport& view) const
{
    const Rect row = place(index, sizes, view);
    const double length = along(_direction, Size{row.width, row.height});
    const double to = along(_direction, Point{row.x, row.y}) - beginInView(along(_direction, view.size), length);
    return _direction == Direction::Horizontal ? Point{to, unset} : Point{unset, to};
}

void LineLayout::describe(Describe<LineLayout>& c)
{
    c.base<Layout>();
    c.property<&LineLayout::hasVariableItemDimensions, &LineLayout::setHasVariableItemDimensions>();
}

void HorizontalLayout::describe(Describe<HorizontalLayout>& c)
{
    using T = HorizontalLayout;
    c.base<LineLayout>();
    c.property<&T::scrollPositionHorizontalAlign, &T::setScrollPositionHorizontalAlign>();
}

void VerticalLayout::describe(Describe<VerticalLayout>& c)
{
    using T = VerticalLayout;
    c.base<LineLayout>();
    c.property<&T::scrollPositionVerticalAlign, &T::setScrollPositionVerticalAlign>();
}

// Tiles

Size TiledLayout::tile(const RowSizes& sizes) const
{
    const Size size = sizes.largest();
    const double side = std::max(size.width, size.height);
    return _useSquareTiles ? Size{side, side} : size;
}

TiledLayout::Grid TiledLayout::grid(const RowSizes& sizes, const Viewport& view) const
{
    const Size tile = this->tile(sizes);
    Grid grid{.step = {tile.width + gap(), tile.height + gap()}};
    const Size room{view.size.width - padding().width(), view.size.height - padding().height()};
    // The tolerance is for sizes like 429.99999, which scaled lists have.
    const double fitting = std::floor((along(_fills, room) + gap()) / along(_fills, grid.step) + 0.001);
    grid.inLine = std::isnan(fitting) ? std::max(1, sizes.count()) : int(std::clamp(fitting, 1., 1e6));
    grid.lines = (sizes.count() + grid.inLine - 1) / grid.inLine;
    const int filled = std::min(grid.inLine, std::max(1, sizes.count()));
    const Point numbers
        = _fills == Direction::Horizontal ? Point{double(filled), double(grid.lines)} : Point{double(grid.lines), double(filled)};
    grid.begin = {padding().left + alignedAlong(Direction::Horizontal, room.width, numbers.x * grid.step.width - gap()),
        padding().top + alignedAlong(Direction::Vertical, room.height, numbers.y * grid.step.height - gap())};
    return grid;
}

bool TiledLayout::stretches(Direction direction) const
{
    return direction == Direction::Horizontal ? _tileHorizontalAlign == HorizontalRowAlign::Justify
                                              : _tileVerticalAlign == VerticalRowAlign::Justify;
}

Size TiledLayout::measure(const RowSizes& sizes, const Viewport& view) const
{
    if (sizes.count() == 0)
        return {padding().width(), padding().height()};
    const Grid grid = this->grid(sizes, view);
    const double filled = std::min(grid.inLine, sizes.count()) * along(_fills, grid.step) - gap();
    const double lines = grid.lines * along(across(_fills), grid.step) - gap();
    const Rect all = box(_fills, 0, 0, filled, lines);
    return {all.width + padding().width(), all.height + padding().height()};
}

Range TiledLayout::visible(const RowSizes& sizes, const Viewport& view) const
{
    const Grid grid = this->grid(sizes, view);
    const Direction down = across(_fills);
    const double from = along(down, view.position) - along(down, grid.begin), to = from + along(down, view.size);
    const double step = along(down, grid.step);
    if (!isSet(to))
        return {0, sizes.count()};
    const int first = firstOf(grid.lines, [&](int line) { return (line + 1) * step - gap() > from; });
    const int last = firstOf(grid.lines, [&](int line) { return line * step >= to; });
    return {std::min(first * grid.inLine, sizes.count()), std::min(last * grid.inLine, sizes.count())};
}

Rect TiledLayout::place(int index, const RowSizes& sizes, const Viewport& view) const
{
    const Grid grid = this->grid(sizes, view);
    const Size tile = this->tile(sizes);
    Size own = sizes[index];
    if (stretches(Direction::Horizontal))
        own.width = tile.width;
    if (stretches(Direction::Vertical))
        own.height = tile.height;
    const Rect cell = box(_fills, index % grid.inLine, index / grid.inLine, 0, 0);
    return {grid.begin.x + cell.x * grid.step.width + placed(_tileHorizontalAlign, tile.width, own.width),
        grid.begin.y + cell.y * grid.step.height + placed(_tileVerticalAlign, tile.height, own.height), own.width, own.height};
}

Point TiledLayout::scrollFor(int index, const RowSizes& sizes, const Viewport& view) const
{
    const Rect row = place(index, sizes, view);
    if (_fills == Direction::Horizontal)
        return {unset, row.y - (view.size.height - row.height) / 2};
    return {row.x - (view.size.width - row.width) / 2, unset};
}

void TiledLayout::describe(Describe<TiledLayout>& c)
{
    using T = TiledLayout;
    c.base<Layout>();
    c.property<&T::useSquareTiles, &T::setUseSquareTiles>();
    c.property<&T::tileHorizontalAlign, &T::setTileHorizontalAlign>();
    c.property<&T::tileVerticalAlign, &T::setTileVerticalAlign>();
}

}
