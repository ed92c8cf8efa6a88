#include "ui/ControlScreen.h"
#include "ui/controls/Drawer.h"

using ui::controls::Drawer;

namespace {

// A drawer at the top: its handle is 20 high at y = 100, with the content above.
struct Chest : ControlScreen {
    Chest()
    {
        handle->setY(handleAt);
        stage().addChild(content);
        stage().addChild(handle);
        drawer = make<Drawer>(handle, content, Drawer::SIDE_TOP);
        const std::pair<BaseSignal*, const char*> signals[] = {{&drawer->onOpenStart, "opens "}, {&drawer->onOpenEnd, "open "},
            {&drawer->onCloseStart, "closes "}, {&drawer->onCloseEnd, "closed "}};
        for (const auto& [signal, word] : signals)
            signal->add(scope.bind([this, word = word] { told += word; }));
        frames(1);
    }
    std::string heard() { return std::exchange(told, {}); }

    static constexpr double handleAt = 100;
    Ref<display::Quad> handle = make<display::Quad>(100, 20, 0xFFC145), content = make<display::Quad>(100, 100, 0x16264F);
    Ref<Drawer> drawer;
    std::string told;
    Scope scope;
};

}

TEST(Drawers, GoOnToTheOtherEnd)
{
    Chest chest;
    EXPECT_EQ(chest.handle->y(), 0);
    EXPECT_EQ(chest.content->y(), -100);
    const double scale = chest.display->topStage().size().width / chest.stage().size().width; // pixels for each point
    auto pixels = [&](double x, double y) { return Point{x * scale, y * scale}; };

    chest.hand.tap(pixels(10, 10));
    EXPECT_EQ(chest.heard(), "opens ");
    chest.seconds(0.9);
    EXPECT_EQ(chest.heard(), "");
    chest.seconds(0.2);
    EXPECT_EQ(chest.heard(), "open ");
    EXPECT_EQ(chest.handle->y(), 100);
    EXPECT_EQ(chest.content->y(), 0);

    chest.hand.press(pixels(10, 110));
    chest.hand.move(pixels(10, 300));
    EXPECT_EQ(chest.handle->y(), 100) << "no further than open";
    chest.hand.move(pixels(10, 85));
    EXPECT_NEAR(chest.handle->y(), 75, 0.5);
    EXPECT_NEAR(chest.content->y(), -25, 0.5);
    chest.hand.release(pixels(10, 85));
    chest.seconds(0.3);
    EXPECT_EQ(chest.heard(), "closes ");
    chest.hand.press(pixels(10, chest.handle->y() + 10)); // then it is closed again
    EXPECT_EQ(chest.heard(), "opens ");
    chest.hand.release(pixels(10, chest.handle->y() + 10));
    chest.seconds(1);
    EXPECT_EQ(chest.heard(), "open ");

    chest.drawer->reset();
    EXPECT_EQ(chest.heard(), "closes closed ");
    EXPECT_EQ(chest.handle->y(), 0);
    chest.drawer->reset();
    EXPECT_EQ(chest.heard(), "");
    chest.drawer->dispose();
    chest.hand.tap(pixels(10, 10));
    EXPECT_EQ(chest.handle->y(), 0);
}

TEST(Drawers, WithoutAWayAreThereAtOnce)
{
    Chest chest;
    chest.handle->setY(0);
    auto stuck = make<Drawer>(chest.handle, chest.content, Drawer::SIDE_TOP);
    chest.drawer->dispose();
    int ends = 0;
    stuck->onOpenEnd.add(chest.scope.bind([&] { ++ends; }));
    const double scale = chest.display->topStage().size().width / chest.stage().size().width;
    chest.hand.tap(Point{10 * scale, 10 * scale});
    EXPECT_EQ(ends, 1);
}
