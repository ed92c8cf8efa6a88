#pragma once
#include "ui/controls/ZAZList.h"

namespace ui::controls {

// Shows its items as a grid of equal tiles, and scrolls line by line.
class ZAZTiledList : public ZAZList {
public:
    int itemsPerRow() const { return _itemsPerRow; } // side by side
    void setItemsPerRow(int count) { change(_itemsPerRow, count); }
    int itemsPerColumn() const { return _itemsPerColumn; }
    void setItemsPerColumn(int count) { change(_itemsPerColumn, count); }
    void setItemsPerPage(int) override { } // the number follows from the two settings above
    static void describe(Describe<ZAZTiledList>&);

protected:
    Size measureContent(Size view) override;
    int linesOnPage() const override { return turnsDown() ? _itemsPerColumn : _itemsPerRow; }
    void setLinesOnPage(int count) override { (turnsDown() ? _itemsPerColumn : _itemsPerRow) = count; }
    int itemsInLine() const override { return turnsDown() ? _itemsPerRow : _itemsPerColumn; }

private:
    bool turnsDown() const { return pageDirection() == kit::Direction::Vertical; }

    int _itemsPerRow = 0, _itemsPerColumn = 0;
};

// Fills rows from left to right, then continues below.
class ZAZTiledRowsList : public ZAZTiledList {
public:
    ZAZTiledRowsList();
    const Ref<kit::TiledRowsLayout> lines;
    static void describe(Describe<ZAZTiledRowsList>&);
};

// Fills columns from top to bottom, then continues to the right.
class ZAZTiledColumnsList : public ZAZTiledList {
public:
    ZAZTiledColumnsList();
    const Ref<kit::TiledColumnsLayout> lines;
    static void describe(Describe<ZAZTiledColumnsList>&);
};

}
