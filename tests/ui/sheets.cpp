#include "ui/ControlScreen.h"
#include "ui/controls/TouchSheet.h"
#include "ui/controls/ZAZSprite3D.h"
#include <numbers>

using namespace ui::controls;

namespace {

Ref<display::DisplayObject> pane(double size)
{
    return make<display::Quad>(size, size);
}

}

TEST(Sprites, KnowTheirSideToTheViewer)
{
    constexpr double pi = std::numbers::pi;
    ControlScreen screen;
    auto card = screen.add<ZAZSprite3Dos>();
    card->addChild(pane(10));
    card->setOneSided(true);
    card->setRotationY(pi);
    screen.frames(2);
    EXPECT_FALSE(card->visible());
    card->setRotationY(0.5);
    screen.frames(2);
    EXPECT_TRUE(card->visible());
    card->setRotationY(pi);
    screen.frames(2);
    card->setOneSided(false);
    card->setRotationY(0);
    screen.frames(2);
    EXPECT_FALSE(card->visible()) << "as it was";
    card->updateVisibility();
    EXPECT_TRUE(card->visible());

    auto table = screen.add<ZAZSprite3D>();
    auto board = make<ZAZBillboard>();
    table->addChild(board);
    board->addChild(pane(10));
    for (auto [x, y] : {std::pair(pi / 3, 0.), {0., -0.4}, {0., 0.}}) {
        table->setRotationX(x);
        table->setRotationY(y);
        screen.picture();
        EXPECT_NEAR(board->rotationX(), -x, 1e-9);
        EXPECT_NEAR(board->rotationY(), -y, 1e-9);
    }
}

TEST(TouchSheets, FollowTheFingers)
{
    ControlScreen screen;
    auto sheet = screen.add<TouchSheet>(pane(50), false, Rect{10, 10, 100, 100});
    auto place = [&] { return Point{sheet->x(), sheet->y()}; };
    sheet->setScaleX(2);
    sheet->setScaleY(2);
    screen.hand.drag({20, 20}, {50, 40});
    EXPECT_EQ(place(), (Point{30, 20}));
    screen.hand.drag({40, 40}, {240, 40});
    EXPECT_EQ(place(), (Point{110, 20})) << "its edge stays at the bounds";
    screen.hand.drag({120, 40}, {-300, 40});
    EXPECT_EQ(sheet->x(), -90);

    device::Input& input = screen.injector.get<device::Input>();
    auto fingers = [&](display::TouchPhase phase, Point first, Point second) {
        input.touch(1, phase, first);
        input.touch(2, phase, second);
        screen.frames(1);
    };
    sheet->setX(20);
    fingers(display::TouchPhase::Began, {40, 40}, {100, 40});
    fingers(display::TouchPhase::Moved, {30, 40}, {110, 40});
    fingers(display::TouchPhase::Ended, {30, 40}, {110, 40});
    screen.hand.drag({70, 40}, {-300, 40});
    EXPECT_NEAR(sheet->bounds(sheet->parent()).right(), 10, 1e-9) << "also after it was stretched between two fingers";

    auto photo = screen.add<TouchSheet>(pane(400), true);
    photo->setX(500);
    photo->setY(400);
    fingers(display::TouchPhase::Began, {450, 400}, {550, 400});
    fingers(display::TouchPhase::Moved, {400, 400}, {600, 400});
    EXPECT_NEAR(photo->scaleX(), 2, 1e-9);
    EXPECT_EQ(photo->toStage({50, 0}), (Point{600, 400})) << "what lies under a finger stays there";
    fingers(display::TouchPhase::Moved, {500, 300}, {500, 500});
    EXPECT_NEAR(photo->rotation(), std::numbers::pi / 2, 1e-9);
    fingers(display::TouchPhase::Moved, {500, 400}, {500, 400});
    fingers(display::TouchPhase::Moved, {500, 300}, {500, 500});
    EXPECT_NEAR(photo->scaleX(), 2, 1e-9) << "fingers that touch tell nothing";
    fingers(display::TouchPhase::Ended, {500, 300}, {500, 500});

    auto above = screen.add<display::Container>();
    screen.frames(60);
    screen.hand.tap({500, 400});
    screen.hand.tap({500, 400});
    EXPECT_GT(screen.view->childIndex(*photo), screen.view->childIndex(*above));
}
