#include "viewLayout/LayoutScreen.h"

using namespace ui::controls;

namespace {

struct Group : LayoutScreen {
    Ref<LayoutGroup> group = make<LayoutGroup>();

    std::vector<double> placesOf(std::vector<Size> sizes, bool isRow)
    {
        group->removeChildren();
        stage().addChild(group);
        for (Size size : sizes)
            group->addChild(make<display::Quad>(size.width, size.height));
        group->invalidate();
        frames(1);
        std::vector<double> places;
        for (int i = 0; i < group->numChildren(); ++i)
            places.push_back(isRow ? group->childAt(i)->x() : group->childAt(i)->y());
        return places;
    }
};

}

TEST(LayoutGroups, MeasureTheirContent)
{
    Group screen;
    LayoutGroup& group = *screen.group;
    group.setDirection(GroupDirection::Vertical);
    group.setGap(10);
    group.setPadding({5, 0, 5, 0});
    EXPECT_EQ(screen.placesOf({{50, 20}, {70, 30}, {60, 40}}, false), (std::vector<double>{5, 35, 75}));
    EXPECT_EQ(group.contentHeight(), 110);
    EXPECT_EQ(group.height(), 120);
    EXPECT_EQ(group.width(), 70);
    EXPECT_EQ(group.getInnerBounds(&group), (Rect{0, 5, 70, 0}));

    group.setReverse(true);
    EXPECT_EQ(screen.placesOf({{50, 20}, {70, 30}, {60, 40}}, false), (std::vector<double>{95, 55, 5}));
    group.childAt(1)->setVisible(false);
    group.setSkipInvisible(true);
    group.invalidate();
    screen.frames(1);
    EXPECT_EQ(group.height(), 80);
    EXPECT_EQ(group.childAt(1)->y(), 55);
    EXPECT_EQ(group.numVisibleChildren(), 2);

    auto loose = make<LayoutGroup>();
    loose->setPadding({2, 2, 2, 2});
    for (double x : {50, 140}) {
        auto child = make<display::Quad>(10, 10);
        child->setX(x);
        loose->addChild(child);
    }
    screen.stage().addChild(loose);
    screen.frames(1);
    EXPECT_EQ(loose->width(), 104);
    EXPECT_EQ(loose->childAt(0)->x(), 50);
}

TEST(LayoutGroups, SpreadTheirChildren)
{
    const struct {
        HAlign align;
        double gap;
        std::vector<double> places;
    } cases[] = {
        {HAlign::Left, 10, {10, 70, 130}},
        {HAlign::Flush, 0, {10, 125, 240}},
        {HAlign::Even, 0, {10 + 65. / 3, 125, 240 - 65. / 3}},
        {HAlign::Flat, 0, {42.5, 125, 207.5}},
        {HAlign::Flat, 10, {37.5, 115, 192.5}},
        {HAlign::Center, 0, {75, 125, 175}},
        {HAlign::Right, 0, {130, 180, 230}},
        {HAlign::None, 0, {0, 50, 100}},
    };
    Group screen;
    screen.group->setDirection(GroupDirection::Horizontal);
    screen.group->setWidth(300);
    screen.group->setPadding({0, 10, 0, 10});
    for (const auto& [align, gap, places] : cases) {
        screen.group->setHorizontalAlign(align);
        screen.group->setGap(gap);
        const auto found = screen.placesOf({{50, 10}, {50, 10}, {50, 10}}, true);
        for (size_t i = 0; i < places.size(); ++i)
            EXPECT_NEAR(found[i], places[i], 0.001) << nameOf(align) << " " << i;
    }
    screen.group->setHorizontalAlign(HAlign::Flush);
    EXPECT_EQ(screen.placesOf({{50, 10}}, true), (std::vector<double>{10}));

    auto column = make<LayoutGroup>();
    column->setDirection(GroupDirection::Vertical);
    column->setSize(100, 200);
    column->setPadding({0, 0, 10, 0});
    column->setVerticalAlign(VAlign::Bottom);
    column->setHorizontalAlign(HAlign::Right);
    auto mirrored = make<display::Quad>(40, 100);
    mirrored->setScaleX(-1);
    column->addChild(mirrored);
    screen.stage().addChild(column);
    screen.frames(1);
    EXPECT_EQ(mirrored->y(), 90);
    EXPECT_EQ(mirrored->bounds(column.get()), (Rect{60, 90, 40, 100}));
}
