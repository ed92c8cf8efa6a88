#include "display/Quad.h"
#include "kit/Button.h"
#include "kit/ScrollContainer.h"
#include "kit/ScrollText.h"
#include "kit/Slider.h"
#include "support/TestScreen.h"

using namespace kit;

namespace {

class Scrolling : public testing::Test {
protected:
    // A view of 200 x 100 on larger content.
    Ref<ScrollContainer> add(Size content, display::Container* parent = nullptr)
    {
        auto container = make<ScrollContainer>();
        container->setSize(200, 100);
        container->setInteractionMode(InteractionMode::Both);
        container->addChild(make<display::Quad>(content.width, content.height));
        (parent ? *parent : screen.stage()).addChild(container);
        hear(*container);
        screen.frames(1);
        return container;
    }
    void hear(Scroller& scroller)
    {
        for (auto [event, sign] : {std::pair{"scrollStart", '('}, {"scroll", '.'}, {"scrollComplete", ')'},
                 {"beginInteraction", '['}, {"endInteraction", ']'}})
            scroller.on(event, scope.bind([this, sign = sign] {
                if (said.empty() || said.back() != sign || sign != '.')
                    said += sign;
            }));
    }
    std::string heard()
    {
        screen.seconds(5);
        return std::exchange(said, {});
    }
    // Drags, and releases after the finger has stopped, so that nothing is thrown.
    void drag(Point from, Point to)
    {
        screen.hand.press(from);
        for (int frame = 1; frame <= 10; ++frame)
            screen.hand.move(from + (to - from) * (frame / 10.));
        screen.seconds(0.2);
        screen.hand.release(to);
    }

    TestScreen screen;
    Scope scope;
    std::string said;
};

Ref<PagedRange> barOf(double thickness)
{
    auto bar = make<SimpleScrollBar>();
    bar->thumb().setSkin(ButtonSkin::Default, make<display::Quad>(thickness, thickness));
    return bar;
}

}

TEST_F(Scrolling, EachMovementTellsOnceWhenItBeginsAndEnds)
{
    auto container = add({300, 1000});
    container->setVerticalScrollBarFactory([] { return barOf(10); });
    container->setScrollBarDisplayMode(ScrollBarDisplayMode::Fixed);
    screen.frames(1);
    const std::tuple<const char*, std::function<void()>, const char*, double> movements[] = {
        {"drag",
            [&] {
                drag({100, 90}, {100, 32});
            },
            "[(.])", 50},
        {"throw",
            [&] {
                screen.hand.drag({100, 90}, {100, 10}, {.frames = 4});
            },
            "[(.].)", unset},
        {"throw past the end",
            [&] {
                container->setVerticalScrollPosition(30);
                said.clear();
                screen.hand.drag({100, 10}, {100, 95}, {.frames = 2});
            },
            "[(.].)", 0},
        {"wheel",
            [&] {
                screen.hand.turnWheel({100, 50}, {0, -1});
            },
            "[(.])", 48},
        {"three notches",
            [&] {
                for (int i = 0; i < 3; ++i)
                    screen.hand.turnWheel({100, 50}, {0, 1});
            },
            "[(.])", 0},
        {"bar",
            [&] {
                screen.hand.drag({195, 2}, {195, 50});
            },
            "[(.])", unset},
        {"beside the thumb",
            [&] {
                screen.hand.tap({195, 2});
            },
            "[(.])", unset},
        {"code, in time", [&] { container->scrollTo(unset, 300, 0.5); }, "(.)", 300},
        {"code, at once", [&] { container->scrollTo(unset, 310); }, "(.)", 310},
        {"page", [&] { container->scrollToPageIndex(-1, 4, 0.2); }, "(.)", 400},
        {"write", [&] { container->setVerticalScrollPosition(20); }, ".", 20},
        {"write beyond the end", [&] { container->setVerticalScrollPosition(2000); }, ".", 900},
        // These don't scroll any distance.
        {"code", [&] { container->scrollTo(0, 5000, 0.5); }, "", 900},
        {"wheel at the end",
            [&] {
                screen.hand.turnWheel({100, 50}, {0, -1});
            },
            "", 900},
        {"tap",
            [&] {
                screen.hand.tap({100, 50});
            },
            "", 900},
        {"too short",
            [&] {
                drag({100, 50}, {100, 57});
            },
            "", 900},
        {"a tap on a phone, whose points are small",
            [&] {
                screen.stage().setPointsPerInch(326);
                drag({100, 50}, {100, 65});
            },
            "", 900},
        {"a drag there, in a list that is drawn larger",
            [&] {
                container->setScaleX(2);
                container->setScaleY(2);
                drag({100, 50}, {100, 70});
            },
            "[(.])", 898.15},
    };
    for (const auto& [name, move, events, position] : movements) {
        SCOPED_TRACE(name);
        move();
        EXPECT_EQ(heard(), events);
        if (isSet(position)) {
            EXPECT_NEAR(container->verticalScrollPosition(), position, 1e-9);
        }
    }
}

TEST_F(Scrolling, AFlightEndsInTheHandThatCatchesIt)
{
    auto container = add({200, 5000});
    auto button = make<Button>();
    button->setSize(200, 5000);
    button->on("triggered", scope.bind([this] { said += '!'; }));
    container->addChild(button);
    screen.hand.tap({100, 50});
    EXPECT_EQ(heard(), "!");
    screen.hand.drag({100, 90}, {100, 10}, {.frames = 0});
    EXPECT_EQ(heard(), "[(.].)") << "on a slow device, a swipe may begin in one frame and end in the next";
    container->setVerticalScrollPosition(0);
    heard();

    screen.hand.drag({100, 90}, {100, 10}, {.frames = 4});
    screen.frames(10);
    EXPECT_EQ(std::exchange(said, {}), "[(.].") << "the press of a drag triggers nothing";
    const double caught = container->verticalScrollPosition();
    EXPECT_GT(caught, 100);
    screen.hand.press({100, 50});
    screen.seconds(1);
    EXPECT_EQ(container->verticalScrollPosition(), caught);
    EXPECT_TRUE(container->isScrolling());
    screen.hand.release({100, 50});
    EXPECT_EQ(heard(), "[])");

    screen.hand.drag({100, 90}, {100, 10}, {.frames = 4});
    container->setVerticalScrollPosition(70);
    EXPECT_EQ(heard(), "[(.].)") << "code decides where it stands";
    EXPECT_EQ(container->verticalScrollPosition(), 70);

    screen.hand.drag({100, 90}, {100, 10}, {.frames = 4});
    container->removeFromParent();
    EXPECT_EQ(heard(), "[(.].)");
    EXPECT_FALSE(container->isScrolling());
}

TEST_F(Scrolling, BeyondTheEndItFollowsAThirdOfTheWay)
{
    auto container = add({200, 200});
    screen.hand.press({100, 10});
    screen.hand.move({100, 78});
    EXPECT_NEAR(container->verticalScrollPosition(), -20, 1e-9);
    screen.hand.move({100, 18});
    EXPECT_NEAR(container->verticalScrollPosition(), 0, 1e-9) << "it is where it was taken";
    screen.hand.move({100, 78});
    screen.seconds(0.2);
    screen.hand.release({100, 78});
    screen.seconds(0.2);
    EXPECT_LT(container->verticalScrollPosition(), 0);
    screen.seconds(0.25);
    EXPECT_EQ(container->verticalScrollPosition(), 0);
}

// The inner container shows 200 x 100 of 200 x 150, the outer one 200 x 100 of 400 x 300.
TEST_F(Scrolling, WhatLeadsNowhereGoesToTheNextOneOutside)
{
    auto outer = add({400, 300});
    auto inner = add({200, 150}, outer.get());
    said.clear();
    auto positions = [&] {
        heard();
        return std::pair(inner->verticalScrollPosition(), outer->verticalScrollPosition());
    };
    screen.hand.turnWheel({100, 50}, {0, -1});
    screen.hand.turnWheel({100, 50}, {0, -1});
    EXPECT_EQ(positions(), std::pair(50., 0.));
    screen.hand.turnWheel({100, 50}, {0, -1});
    EXPECT_EQ(positions(), std::pair(50., 48.));
    outer->setVerticalScrollPosition(0);
    drag({100, 90}, {100, 62});
    EXPECT_EQ(positions(), std::pair(50., 20.)) << "the inner one is at its end";
    drag({100, 40}, {100, 58});
    EXPECT_EQ(positions(), std::pair(40., 20.));
    drag({150, 40}, {112, 40});
    EXPECT_EQ(positions(), std::pair(40., 20.));
    EXPECT_EQ(outer->horizontalScrollPosition(), 30) << "the inner one does not go sideways";
    outer->setVerticalScrollPolicy(ScrollPolicy::Off);
    screen.hand.turnWheel({100, 50}, {0, -1});
    screen.hand.turnWheel({100, 50}, {0, -1});
    EXPECT_EQ(positions(), std::pair(50., 20.));
    EXPECT_EQ(outer->horizontalScrollPosition(), 30) << "the inner one doesn't slide away when it has reached its end";
    drag({100, 20}, {100, 95});
    EXPECT_EQ(positions(), std::pair(0., 20.));
    outer->scrollTo(0, 0);
    EXPECT_EQ(positions(), std::pair(0., 0.)) << "code scrolls what the player may not";
}

TEST_F(Scrolling, KnowsItsPages)
{
    auto container = add({500, 100.4});
    struct Case {
        double height;
        int pages;
        double maximum;
    };
    for (auto [height, pages, maximum] :
        {Case{100.4, 1, 0}, {100.6, 2, 0.6}, {200, 2, 100}, {250, 3, 150}, {300.05, 3, 200.05}}) {
        container->childAt(0)->setHeight(height);
        screen.frames(2);
        EXPECT_EQ(container->verticalPageCount(), pages) << height;
        EXPECT_NEAR(container->maxVerticalScrollPosition(), maximum, 1e-9);
    }
    container->scrollToPageIndex(1, 7);
    EXPECT_EQ(container->horizontalPageIndex(), 1);
    EXPECT_EQ(container->verticalPageIndex(), 2);
    container->scrollToPageIndex(-1, 1);
    EXPECT_EQ(container->horizontalScrollPosition(), 200);
    EXPECT_EQ(container->verticalPageIndex(), 1);
}

TEST_F(Scrolling, BarsTakeRoomOnlyFromWhatNeedsIt)
{
    struct Case {
        const char* what;
        Size content;
        Padding padding;
        double right, down; // how far it can scroll
    };
    const Case cases[] = {
        {"all fits", {200, 100}, {}, 0, 0},
        {"high", {150, 300}, {}, 0, 200},
        {"as wide as it is, and high", {200, 300}, {}, 0, 200},
        {"wide and high", {300, 300}, {}, 110, 210},
        {"with a padding", {188, 300}, {0, 12, 0, 0}, 0, 200},
        {"wider than that", {189, 300}, {0, 12, 0, 0}, 11, 210},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        auto container = add(c.content);
        container->setHorizontalScrollBarFactory([] { return barOf(10); });
        container->setVerticalScrollBarFactory([] { return barOf(10); });
        container->setScrollBarDisplayMode(ScrollBarDisplayMode::Fixed);
        container->setPadding(c.padding);
        screen.frames(1);
        EXPECT_EQ(container->maxHorizontalScrollPosition(), c.right);
        EXPECT_EQ(container->maxVerticalScrollPosition(), c.down);
        container->dispose();
    }

    auto late = make<SimpleScrollBar>();
    auto container = add({300, 300});
    container->setVerticalScrollBarFactory([late] { return late; });
    container->setScrollBarDisplayMode(ScrollBarDisplayMode::Fixed);
    screen.frames(1);
    EXPECT_EQ(container->maxHorizontalScrollPosition(), 100);
    late->thumb().setSkin(ButtonSkin::Default, make<display::Quad>(14, 14));
    late->invalidate();
    screen.frames(1);
    EXPECT_EQ(container->maxHorizontalScrollPosition(), 114);
    EXPECT_EQ(late->x(), 186);
}

TEST_F(Scrolling, AContainersChildrenAreThoseOfItsContent)
{
    auto container = add({20, 300});
    container->setWidth(unset);
    auto child = make<display::Quad>(80, 10);
    child->setName("child");
    container->addChildAt(child, 0);
    EXPECT_EQ(container->numChildren(), 2);
    EXPECT_EQ(container->childByName("child"), child.get());
    EXPECT_EQ(container->childIndex(*child), 0);
    container->swapChildrenAt(0, 1);
    EXPECT_EQ(container->childAt(1), child.get());
    EXPECT_EQ(Scroller::ownerOf(*child->parent()), container.get());
    EXPECT_EQ(Scroller::ownerOf(*container), nullptr);
    screen.frames(1);
    EXPECT_EQ(container->actualWidth(), 80) << "as wide as its content";
    container->removeChildren();
    EXPECT_EQ(child->parent(), nullptr);
    EXPECT_EQ(container->numChildren(), 0);
    container->setWidth(200);
    screen.frames(2);
    EXPECT_EQ(container->maxVerticalScrollPosition(), 0);
    EXPECT_EQ(screen.stage().hitTest({50, 50}), container.get()) << "it still feels touches";
}

TEST_F(Scrolling, AContainerMayPlaceItsChildren)
{
    auto container = add({50, 30});
    auto layout = make<VerticalLayout>();
    layout->setGap(5);
    layout->setHorizontalAlign(HorizontalRowAlign::Justify);
    container->setLayout(layout);
    container->addChild(make<display::Quad>(10, 80));
    container->addChild(make<display::Quad>(10, 20));
    auto places = [&] {
        screen.frames(2);
        std::string text;
        for (int i = 0; i < container->numChildren(); ++i)
            text += numberText(container->childAt(i)->y()) + "+" + numberText(container->childAt(i)->width()) + " ";
        return text + numberText(container->maxVerticalScrollPosition());
    };
    EXPECT_EQ(places(), "0+200 35+200 120+200 40");
    container->childAt(0)->setHeight(40);
    EXPECT_EQ(places(), "0+200 45+200 130+200 50");
    layout->setGap(0);
    container->removeChild(*container->childAt(1));
    EXPECT_EQ(places(), "0+200 40+200 0");
}

TEST_F(Scrolling, ATextWrapsInTheRoomThatOneSees)
{
    auto text = make<ScrollText>();
    text->setSize(120, 60);
    text->setPadding({5, 5, 5, 5});
    for (int i = 0; i < 40; ++i)
        text->setText(text->text() + "one line after the other ");
    screen.stage().addChild(text);
    screen.frames(1);
    EXPECT_EQ(text->maxHorizontalScrollPosition(), 0);
    const double high = text->maxVerticalScrollPosition();
    EXPECT_GT(high, 100);
    text->setWidth(400);
    screen.frames(1);
    EXPECT_LT(text->maxVerticalScrollPosition(), high / 2);
    text->setText("short");
    screen.frames(1);
    EXPECT_EQ(text->maxVerticalScrollPosition(), 0);
}
