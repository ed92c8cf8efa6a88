#include "kit/Layout.h"
#include "kit/ListSource.h"
#include "support/Printing.h"
#include <gtest/gtest.h>

using namespace kit;

namespace {

RowSizes rows(int count, Size typical)
{
    RowSizes sizes;
    sizes.setCount(count);
    sizes.setTypical(typical);
    return sizes;
}

}

TEST(Layouts, TileAsManySideBySideAsFit)
{
    struct Case {
        Size view, tile;
        double gap;
        int inLine; // of TiledRows
        int inColumn; // of TiledColumns
    };
    const Case cases[] = {
        {{430, 170}, {100, 80}, 10, 4, 2},
        {{429.99999, 169.99999}, {100, 80}, 10, 4, 2},
        {{429, 169}, {100, 80}, 10, 3, 1},
        {{600, 340}, {150, 100}, 20, 3, 3},
        {{50, 50}, {100, 80}, 0, 1, 1},
    };
    for (const auto& [view, tile, gap, inLine, inColumn] : cases) {
        auto down = make<TiledRowsLayout>();
        auto right = make<TiledColumnsLayout>();
        down->setGap(gap);
        right->setGap(gap);
        const RowSizes sizes = rows(17, tile);
        const Viewport seen{{}, view};
        EXPECT_EQ(down->place(inLine, sizes, seen), Rect(0, tile.height + gap, tile.width, tile.height));
        EXPECT_EQ(down->place(inLine - 1, sizes, seen).y, 0);
        EXPECT_EQ(right->place(inColumn, sizes, seen), Rect(tile.width + gap, 0, tile.width, tile.height));
        EXPECT_EQ(down->measure(sizes, seen).height, std::ceil(17. / inLine) * (tile.height + gap) - gap);
        const Range range = down->visible(sizes, {{0, tile.height + gap}, view});
        EXPECT_EQ(range.begin, inLine) << "the first line has gone";
    }
}

TEST(Layouts, AlignWhatIsSmallerThanItsRoom)
{
    auto column = make<VerticalLayout>();
    column->setVerticalAlign(VerticalRowAlign::Middle);
    column->setHorizontalAlign(HorizontalRowAlign::Right);
    column->setPadding({1, 2, 3, 4});
    const Viewport view{{}, {106, 104}};
    EXPECT_EQ(column->place(1, rows(2, {50, 20}), view), Rect(54, 51, 50, 20));
    EXPECT_EQ(column->measure(rows(2, {50, 20}), view), Size(56, 44));
    column->setHorizontalAlign(HorizontalRowAlign::Justify);
    EXPECT_EQ(column->place(9, rows(10, {50, 20}), view), Rect(4, 181, 100, 20));
    EXPECT_EQ(column->measure(rows(10, {500, 20}), view), Size(106, 204)) << "wide rows are made narrower";

    auto tiles = make<TiledRowsLayout>();
    tiles->setUseSquareTiles(true);
    tiles->setHorizontalAlign(HorizontalRowAlign::Center);
    EXPECT_EQ(tiles->place(1, rows(2, {40, 20}), {{}, {100, 100}}), Rect(50, 10, 40, 20));
}

TEST(Layouts, FindRowsOfAnySize)
{
    RowSizes sizes = rows(100'000, {100, 20});
    for (int i = 1000; i < 2000; ++i)
        sizes.set(i, {100, i % 2 ? 50. : 10.});
    sizes.set(1999, {100, 70});
    auto column = make<VerticalLayout>();
    column->setGap(2);
    const Viewport view{{}, {100, 60}};
    const double at2000 = 1000 * 22 + 1000 * 32 + 20;
    EXPECT_EQ(column->place(2000, sizes, view).y, at2000);
    EXPECT_EQ(column->measure(sizes, view).height, at2000 + 98'000 * 22 - 2);
    EXPECT_EQ(column->visible(sizes, {{0, at2000}, {100, 60}}), (Range{2000, 2003}));
    EXPECT_EQ(column->visible(sizes, {{0, at2000 - 1}, {100, 1}}), (Range{2000, 2000})) << "a gap";
    EXPECT_EQ(column->scrollFor(2000, sizes, view).y, at2000 - 20);
    column->setScrollPositionVerticalAlign(VerticalAlign::Bottom);
    EXPECT_EQ(column->scrollFor(2000, sizes, view).y, at2000 - 40);
    sizes.setCount(1500);
    EXPECT_EQ(column->measure(sizes, view).height, 1000 * 22 + 500 * 32 - 2);
    EXPECT_EQ(column->visible(rows(0, {}), view), Range{});
}

TEST(ListSources, TellOnceOfEachChange)
{
    auto items = make<ListCollection>(std::vector<Value>{"b", "d"});
    Scope scope;
    int changes = 0;
    items->on("change", scope.bind([&] { ++changes; }));
    items->on("itemUpdated", scope.bind([&](display::Event& event) { changes += 100 * event.data().toInt32(); }));
    const std::pair<std::function<void()>, const char*> steps[] = {
        {[&] { items->addAt("a", -4); }, "abd"},
        {[&] { items->addAt("c", 2); }, "abcd"},
        {[&] { items->add("c"); }, "abcdc"},
        {[&] { items->remove("c"); }, "abdc"},
        {[&] { items->setAt("x", 0); }, "xbdc"},
        {[&] { items->removeAt(3); }, "xbd"},
        {[&] {
             items->assign({"y", "z"});
         },
            "yz"},
        {[&] { items->removeAll(); }, ""},
    };
    for (const auto& [step, wanted] : steps) {
        step();
        std::string text;
        for (int i = 0; i < items->length(); ++i)
            text += items->at(i).toText();
        EXPECT_EQ(text, wanted);
        EXPECT_EQ(std::exchange(changes, 0), 1) << wanted;
    }
    items->removeAt(0);
    items->setAt("a", 0);
    EXPECT_FALSE(items->remove("a"));
    items->removeAll();
    EXPECT_EQ(changes, 0);
    items->updateItemAt(3);
    EXPECT_EQ(changes, 300);
}
