#include "display/Quad.h"
#include "display/Sprite3D.h"
#include "reflect/Describe.h"
#include "support/Pictures.h"
#include "support/TestScreen.h"
#include "time/Timeline.h"

namespace {

struct Card : display::Quad {
    using Quad::Quad;
    static void describe(Describe<Card>& c) { c.base<display::DisplayObject>(); }
};

}

// Properties that animations in layouts use.
TEST(Scene, AnimationsFindTheirProperties)
{
    for (const char* name : {"x", "y", "z", "width", "height", "scaleX", "scaleY", "rotation", "rotationX", "rotationY",
             "rotationZ", "pivotX", "pivotY", "alpha", "visible"})
        EXPECT_NE(PropertyRef(classOf<display::Sprite3D>(), name).kind(), PropertyRef::None) << name;
    EXPECT_EQ(PropertyRef(classOf<Timeline>(), "timeScale").kind(), PropertyRef::Number);
}

TEST(Scene, ACardFliesAnArcAndFades)
{
    TestScreen screen({300, 200});
    auto card = make<Card>(20., 20., 0xFFFFFF);
    screen.stage().addChild(card);
    auto brightness = [&](int x, int y) { return int(screen.picture().pixel(x, y).green); };
    auto flight = Timeline::make();
    TweenSettings arc{.ease = ease::linear};
    arc.path = Path::quadratic({0, 150}, {140, -50}, {280, 150});
    flight->append(Tween::to(*card, 1, {}, std::move(arc)));
    flight->append(Tween::to(*card, 1, {{"alpha", 0}, {"visible", false}}, {.ease = ease::linear}));
    screen.seconds(0.5);
    EXPECT_EQ(brightness(150, 60), 255) << "at the top of its way";
    EXPECT_EQ(brightness(150, 160), 0);
    screen.seconds(1);
    EXPECT_NEAR(brightness(290, 160), 128, 2);
    screen.seconds(0.5);
    EXPECT_EQ(brightness(290, 160), 0);
    EXPECT_FALSE(card->visible());
}

// Five cards along a path, so that a picture shows the whole way: they rotate with it and keep their distances.
TEST(Scene, CardsFollowEachOtherAlongAPath)
{
    TestScreen screen({400, 200});
    auto path = Path::through({{30, 150}, {120, 40}, {220, 140}, {370, 50}});
    path.turnsTarget = true;
    for (int i = 0; i < 12; ++i) {
        auto card = make<Card>(24., 12., Color::of(uint8_t(60 + i * 16), 200, uint8_t(250 - i * 16)));
        card->setPivotX(12);
        card->setPivotY(6);
        screen.stage().addChild(card);
        TweenSettings way{.ease = ease::linear};
        way.path = path;
        Tween::to(*card, 1.2, {}, std::move(way))->seek(0.1 * (i + 0.5));
    }
    expectPicture(screen.picture(), "motion/path");
}
