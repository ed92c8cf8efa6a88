#include "display/Quad.h"
#include "display/Sprite3D.h"
#include "display/Stage.h"
#include "support/TestKernel.h"
#include <gtest/gtest.h>
#include <numbers>

using namespace display;

namespace {

constexpr double pi = std::numbers::pi;
constexpr double none = std::numeric_limits<double>::quiet_NaN();

class PlacesTest : public testing::Test {
protected:
    TestKernel kernel;
    Ref<Stage> stage = make<Stage>();

    Ref<Quad> quad(Container& parent, double width, double height, Point at = {})
    {
        auto quad = make<Quad>(width, height);
        quad->setX(at.x);
        quad->setY(at.y);
        parent.addChild(quad);
        return quad;
    }
};

void expectNear(Rect is, Rect wanted, std::string_view what)
{
    EXPECT_NEAR(is.x, wanted.x, 1e-9) << what;
    EXPECT_NEAR(is.y, wanted.y, 1e-9) << what;
    EXPECT_NEAR(is.width, wanted.width, 1e-9) << what;
    EXPECT_NEAR(is.height, wanted.height, 1e-9) << what;
}

}

TEST_F(PlacesTest, SizesAndTurnsReadBackAsTheyShow)
{
    struct Case {
        const char* what;
        double scaleX, rotation, pivotX;
        double setWidth; // none: not set
        double scaleIs, widthIs, heightIs;
    };
    for (const Case& c : std::initializer_list<Case>{
             {"plain", 1, 0, 0, none, 1, 200, 100},
             {"a mirrored figure stays mirrored", -1, 0, 0, 50, -0.25, 50, 100},
             {"the pivot does not matter", 1, 0, 70, 50, 0.25, 50, 100},
             {"quarter turn: width is what shows, writing sets the own scale", 1, pi / 2, 0, 100, 0.5, 100, 100},
             {"squeezed to nothing", 1, 0, 0, 0, 0, 0, 100},
         }) {
        auto quad = make<Quad>(200, 100);
        quad->setScaleX(c.scaleX);
        quad->setRotation(c.rotation);
        quad->setPivotX(c.pivotX);
        quad->setWidth(c.setWidth);
        EXPECT_DOUBLE_EQ(quad->scaleX(), c.scaleIs) << c.what;
        EXPECT_NEAR(quad->width(), c.widthIs, 1e-9) << c.what;
        EXPECT_NEAR(quad->height(), c.heightIs, 1e-9) << c.what;
    }
    auto mirrored = make<Quad>(200, 100);
    mirrored->setScaleX(-1);
    mirrored->setWidth(0);
    mirrored->setWidth(100);
    EXPECT_EQ(mirrored->scaleX(), -0.5) << "it comes back from nothing as it was";

    for (auto [set, is] : std::initializer_list<std::pair<double, double>>{
             {3 * pi / 2, -pi / 2}, {pi, pi}, {-pi, pi}, {7 * pi, pi}, {2 * pi, 0}, {-0.25, -0.25}}) {
        mirrored->setRotation(set);
        EXPECT_NEAR(mirrored->rotation(), is, 1e-9) << set;
    }
}

TEST_F(PlacesTest, WhatIsNoNumberChangesNothing)
{
    auto quad = make<Quad>(200, 100);
    quad->setX(7);
    quad->setAlpha(0.5);
    for (double broken : {none, double(INFINITY)}) {
        quad->setX(broken);
        quad->setWidth(broken);
        quad->setRotation(broken);
        quad->setAlpha(broken);
    }
    EXPECT_EQ(quad->x(), 7);
    EXPECT_EQ(quad->width(), 200);
    EXPECT_EQ(quad->rotation(), 0);
    EXPECT_EQ(quad->alpha(), 0.5);
    quad->setAlpha(3);
    EXPECT_EQ(quad->alpha(), 1);
    make<Container>()->setWidth(50); // has the size 0, so it can't be scaled
}

TEST_F(PlacesTest, BoundsReachAroundAllChildrenAndEndAtTheClip)
{
    auto group = make<Container>();
    stage->addChild(group);
    group->setX(10);
    expectNear(group->bounds(stage.get()), {10, 0, 0, 0}, "an empty one is a point");
    quad(*group, 50, 50, {100, 100});
    expectNear(group->bounds(stage.get()), {110, 100, 50, 50}, "its own origin does not count");
    group->addChild(make<Container>());
    expectNear(group->bounds(stage.get()), {10, 0, 150, 150}, "an empty child does");
    quad(*group, 500, 10)->setVisible(false);
    expectNear(group->bounds(stage.get()), {10, 0, 500, 150}, "so does a hidden one");
    group->setClipRect(Rect{20, 20, 100, 500});
    expectNear(group->bounds(stage.get()), {30, 20, 100, 130}, "nothing beyond the clip");
    group->setRotation(pi / 2);
    expectNear(group->bounds(stage.get()), {-140, 20, 130, 100}, "the clip turns with it");
    expectNear(group->bounds(group.get()), {20, 20, 100, 130}, "own coordinates");
}

TEST_F(PlacesTest, PointsFindTheirWayThroughTheTree)
{
    auto a = make<Container>(), b = make<Container>();
    stage->addChild(a);
    a->addChild(b);
    a->setX(100);
    a->setScaleX(2);
    b->setRotation(pi / 2);
    auto other = quad(*stage, 10, 10, {50, 50});
    Point onStage = b->toStage({3, 4});
    EXPECT_NEAR(onStage.x, 92, 1e-9);
    EXPECT_NEAR(onStage.y, 3, 1e-9);
    Point back = b->fromStage(onStage);
    EXPECT_NEAR(back.x, 3, 1e-9);
    EXPECT_NEAR(back.y, 4, 1e-9);
    EXPECT_EQ(b->transformTo(other.get()).apply({3, 4}), onStage - Point({50, 50}));
    a->setScaleX(0);
    EXPECT_TRUE(std::isnan(b->fromStage({1, 1}).x)) << "squeezed to a line, it holds no point";
}

TEST_F(PlacesTest, TheEyeSeesWhatLiesInSpace)
{
    stage->setSize({1000, 600});
    auto card = make<Sprite3D>();
    stage->addChild(card);
    card->setX(500);
    card->setY(300);
    auto face = quad(*card, 200, 100, {-100, -50});
    EXPECT_EQ(card->toStage({100, 50}), Point({600, 350})) << "at z = 0 all is as without space";

    card->setRotationX(pi / 3);
    Point lower = card->toStage({100, 50}), upper = card->toStage({100, -50});
    EXPECT_NEAR(lower.x, 595.48, 0.005);
    EXPECT_NEAR(lower.y, 323.87, 0.005);
    EXPECT_NEAR(upper.x, 604.97, 0.005);
    EXPECT_NEAR(upper.y, 273.76, 0.005);
    EXPECT_NEAR(card->fromStage(lower).y, 50, 1e-9);
    EXPECT_EQ(stage->hitTest({500, 322}), face.get());
    EXPECT_EQ(stage->hitTest({500, 330}), stage.get()) << "flat it would lie there";

    // A seat on a tilted table: the place of a flat label on it is calculated through the screen.
    auto seat = make<Container>();
    card->addChild(seat);
    seat->setX(100);
    seat->setY(50);
    auto label = make<Container>();
    stage->addChild(label);
    Point place = seat->transformTo(label.get()).apply({});
    EXPECT_NEAR(place.y, lower.y, 1e-9);

    EXPECT_LT(stage->cameraPosition(card.get()).z, 0);
    card->setRotationX(pi / 2);
    EXPECT_EQ(stage->hitTest({500, 300}), stage.get()) << "edge-on";
    card->setRotationX(2);
    EXPECT_GT(stage->cameraPosition(card.get()).z, 0) << "its back is seen";

    card->setRotationX(0);
    card->setZ(-2000);
    EXPECT_EQ(stage->hitTest({500, 300}), stage.get()) << "behind the eye";
    EXPECT_EQ(card->bounds(stage.get()), Rect());
}

TEST_F(PlacesTest, TouchesHitWhatIsOpenToThem)
{
    auto group = make<Container>();
    stage->addChild(group);
    auto below = quad(*group, 100, 100), above = quad(*group, 100, 100);
    auto hit = [&](Point at) -> DisplayObject* { return stage->hitTest(at); };
    above->setAlpha(0);
    EXPECT_EQ(hit({50, 50}), above.get()) << "a clear one is a touch area";
    above->setTouchable(false);
    EXPECT_EQ(hit({50, 50}), below.get());
    EXPECT_EQ(hit({100, 50}), stage.get()) << "the right edge is outside";
    above->setTouchable(true);
    above->setVisible(false);
    EXPECT_EQ(hit({50, 50}), below.get());
    group->setClipRect(Rect{0, 0, 40, 100});
    EXPECT_EQ(hit({50, 50}), stage.get());
    group->setClipRect({});

    // A separate mask uses the coordinates of the masked object; a mask on the stage keeps its place.
    below->setX(200);
    auto window = make<Quad>(10, 10);
    below->setMask(window);
    EXPECT_EQ(hit({205, 5}), below.get());
    EXPECT_EQ(hit({250, 50}), stage.get());
    window->setX(40);
    group->addChild(window);
    EXPECT_EQ(hit({205, 5}), stage.get());
    window->setX(240);
    EXPECT_EQ(hit({245, 5}), below.get()) << "and is not hit itself";
    below->setMask(nullptr);
    EXPECT_EQ(hit({245, 5}), window.get());
    EXPECT_THROW(below->setMask(below), std::invalid_argument);
    below->setMask(make<Container>());
    EXPECT_EQ(hit({250, 50}), stage.get()) << "an empty mask hides everything";
    below->mask()->dispose();
    EXPECT_EQ(hit({250, 50}), below.get());
}

TEST_F(PlacesTest, EveryVisibleChangeAsksForAPicture)
{
    auto group = make<Container>(), mask = make<Container>();
    stage->addChild(group);
    auto shown = quad(*group, 100, 100);
    shown->setMask(mask);
    auto shape = quad(*mask, 10, 10);
    using Change = std::function<void()>;
    for (auto& [what, change, isChange] : std::vector<std::tuple<const char*, Change, bool>>{
             {"the same again", [&] { shown->setX(0); }, false},
             {"place", [&] { shown->setX(5); }, true},
             {"turn", [&] { group->setRotation(1); }, true},
             {"colour", [&] { shown->setColor(0xFF0000); }, true},
             {"something in the mask", [&] { shape->setX(3); }, true},
             {"order", [&] { group->addChild(make<Container>()); }, true},
             {"touchable", [&] { shown->setTouchable(false); }, false},
             {"gone", [&] { shown->removeFromParent(); }, true},
             {"no longer there", [&] { shown->setX(9); }, false},
         }) {
        uint32_t last = DisplayObject::nextPicture++;
        change();
        EXPECT_EQ(stage->changedIn() > last, isChange) << what;
    }
    auto still = quad(*group, 10, 10);
    uint32_t last = DisplayObject::nextPicture++;
    still->setAlpha(0.5);
    EXPECT_LE(still->changedIn(), last) << "fading leaves the object itself as it was";
    EXPECT_GT(group->changedIn(), last);
}
