#include "ui/controls/ZAZTiledList.h"
#include "reflect/Describe.h"

namespace ui::controls {

namespace {

template <class T> void describeTiles(Describe<T>& c)
{
    c.template base<ZAZTiledList>();
    describeAligns(c);
    c.property(
        "useSquareTiles", [](const T& list) { return list.lines->useSquareTiles(); },
        [](T& list, bool square) { list.lines->setUseSquareTiles(square); });
    c.property(
        "tileHorizontalAlign", [](const T& list) { return list.lines->tileHorizontalAlign(); },
        [](T& list, kit::HorizontalRowAlign align) { list.lines->setTileHorizontalAlign(align); });
    c.property(
        "tileVerticalAlign", [](const T& list) { return list.lines->tileVerticalAlign(); },
        [](T& list, kit::VerticalRowAlign align) { list.lines->setTileVerticalAlign(align); });
}

}

// A scroll bar at the end of the lines covers them instead of reducing the number of tiles.
Size ZAZTiledList::measureContent(Size view)
{
    const bool isAcross = turnsDown();
    const double item = isAcross ? itemWidth() : itemHeight(), line = item * itemsInLine() + gap() * (itemsInLine() - 1);
    const double whole = isAcross ? explicitWidth() - padding().width() : explicitHeight() - padding().height();
    constexpr double slack = 0.01; // tolerance for scaled lists
    double& length = isAcross ? view.width : view.height;
    if (length < line && whole + slack >= line)
        length = line;
    return ZAZList::measureContent(view);
}

void ZAZTiledList::describe(Describe<ZAZTiledList>& c)
{
    c.base<ZAZList>();
    c.property<&ZAZTiledList::itemsPerRow, &ZAZTiledList::setItemsPerRow>();
    c.property<&ZAZTiledList::itemsPerColumn, &ZAZTiledList::setItemsPerColumn>();
}

ZAZTiledRowsList::ZAZTiledRowsList()
    : lines(make<kit::TiledRowsLayout>())
{
    setLayout(lines);
}

void ZAZTiledRowsList::describe(Describe<ZAZTiledRowsList>& c)
{
    describeTiles(c);
}

ZAZTiledColumnsList::ZAZTiledColumnsList()
    : lines(make<kit::TiledColumnsLayout>())
{
    setLayout(lines);
    setPageDirection(kit::Direction::Horizontal);
}

void ZAZTiledColumnsList::describe(Describe<ZAZTiledColumnsList>& c)
{
    describeTiles(c);
}

}
