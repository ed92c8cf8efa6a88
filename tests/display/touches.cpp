#include "display/Gestures.h"
#include "display/Quad.h"
#include "display/Stage.h"
#include "support/TestKernel.h"
#include <gtest/gtest.h>

using namespace display;
using enum TouchPhase;

namespace {

// A panel of 200 x 100 with two buttons of 100 x 100 side by side. All record their events: "left:Began".
class TouchesTest : public testing::Test {
protected:
    TestKernel kernel;
    Scope scope;
    Ref<Stage> stage = make<Stage>();
    Ref<Container> panel = make<Container>();
    Ref<Quad> left = make<Quad>(100, 100), right = make<Quad>(100, 100);
    std::string heard;
    double now = 0;

    void SetUp() override
    {
        right->setX(100);
        panel->addChild(left);
        panel->addChild(right);
        stage->addChild(panel);
        listen(*left, "left");
        listen(*right, "right");
        listen(*panel, "panel");
    }
    void listen(DisplayObject& object, std::string name)
    {
        object.setName(name);
        object.on("touch", scope.bind([this, name, &object](const TouchEvent& event) {
            constexpr const char* phases[] = {"hover", "began", "moved", "still", "ended", "cancelled"};
            heard += (heard.empty() ? "" : " ") + name + ":";
            if (event.touches(&object).empty())
                heard += "nothing";
            for (const Touch* touch : event.touches(&object))
                heard += (heard.back() == ':' ? "" : ",") + std::string(phases[int(touch->phase())]);
        }));
    }
    std::string touch(std::vector<device::Finger> fingers, double later = 0.02)
    {
        heard.clear();
        now += later;
        for (device::Finger& finger : fingers)
            finger.time = now;
        stage->touch(fingers);
        return heard;
    }
};

}

TEST_F(TouchesTest, ATouchBelongsToWhereItBegan)
{
    EXPECT_EQ(touch({{1, Began, {50, 50}}}), "left:began panel:began");
    EXPECT_EQ(touch({{1, Stationary, {50, 50}}}), "");
    EXPECT_EQ(touch({{1, Moved, {150, 50}}}), "left:moved panel:moved");
    EXPECT_EQ(touch({{1, Stationary, {150, 50}}, {2, Began, {160, 50}}}), "right:began panel:still,began")
        << "all touches of the moment";
    EXPECT_EQ(touch({{1, Moved, {300, 300}}, {2, Moved, {170, 50}}}), "left:moved right:moved panel:moved,moved")
        << "once, after all targets";
    EXPECT_EQ(touch({{1, Ended, {300, 300}}, {2, Cancelled, {170, 50}}}), "left:ended right:cancelled panel:ended,cancelled");
    EXPECT_EQ(touch({{1, Moved, {50, 50}}}), "") << "it is over";
}

TEST_F(TouchesTest, PositionsAreReadInAnySpace)
{
    panel->setX(10);
    panel->setScaleX(2);
    std::vector<Point> read;
    left->on("touch", scope.bind([&](const TouchEvent& event) {
        const Touch& touch = *event.touch(left.get());
        read = {touch.position(), touch.position(left.get()), touch.previousPosition(left.get()), touch.movement(panel.get())};
    }));
    touch({{1, Began, {30, 50}}});
    EXPECT_EQ(read, std::vector<Point>({{30, 50}, {10, 50}, {10, 50}, {0, 0}}));
    touch({{1, Moved, {50, 60}}});
    EXPECT_EQ(read, std::vector<Point>({{50, 60}, {20, 60}, {10, 50}, {10, 10}}));
}

TEST_F(TouchesTest, ThePointerHoversAndLeaves)
{
    left->setUseHandCursor(true);
    EXPECT_EQ(touch({{0, Hover, {50, 50}}}), "left:hover panel:hover");
    EXPECT_TRUE(stage->wantsHandPointer());
    EXPECT_EQ(touch({{0, Hover, {150, 50}}}), "right:hover left:nothing panel:hover");
    EXPECT_FALSE(stage->wantsHandPointer());
    EXPECT_EQ(touch({{0, Hover, {300, 300}}}), "right:nothing panel:nothing");
    touch({{0, Hover, {50, 50}}});
    EXPECT_EQ(touch({{0, Began, {50, 50}}}), "left:began panel:began");
    EXPECT_EQ(touch({{0, Ended, {50, 50}}}), "left:ended panel:ended");
    EXPECT_EQ(touch({{0, Hover, {50, 50}}}), "left:hover panel:hover");
    EXPECT_EQ(touch({}), "left:nothing panel:nothing") << "out of the window";
}

TEST_F(TouchesTest, ParentsTakeOverFromTargetsThatLeave)
{
    touch({{1, Began, {50, 50}}});
    left->removeFromParent(true);
    EXPECT_EQ(touch({{1, Moved, {60, 50}}}), "panel:moved");
    right->on("touch", scope.bind([&] { right->removeFromParent(); }));
    EXPECT_EQ(touch({{1, Stationary, {60, 50}}, {2, Began, {150, 50}}}), "right:began panel:still,began")
        << "the way is fixed already";
    stage->removeChild(*panel);
    EXPECT_EQ(touch({{1, Ended, {60, 50}}, {2, Ended, {150, 50}}}), "");
}

TEST_F(TouchesTest, WhoeverClaimsATouchHasItAlone)
{
    bool isClaimed = false;
    panel->on("touch", scope.bind([&](const TouchEvent& event) {
        if (!isClaimed && event.touch(panel.get(), Moved))
            isClaimed = stage->claimTouch(1, panel.get());
    }));
    listen(*stage, "stage");
    touch({{1, Began, {50, 50}}});
    EXPECT_EQ(touch({{1, Moved, {90, 50}}}), "left:moved panel:moved left:cancelled stage:cancelled");
    EXPECT_FALSE(stage->claimTouch(1, left.get()));
    EXPECT_EQ(touch({{1, Moved, {95, 50}}}), "panel:moved");
    EXPECT_EQ(touch({{1, Stationary, {95, 50}}, {2, Began, {50, 50}}}), "left:began panel:still,began stage:began")
        << "others do not even find it";
    EXPECT_EQ(touch({{1, Ended, {95, 50}}, {2, Ended, {50, 50}}}), "left:ended panel:ended,ended stage:ended");
    EXPECT_FALSE(stage->claimTouch(1, left.get())) << "over";

    // Claimed when it begins: all objects still get that event first.
    left->on("touch", scope.bind([&](const TouchEvent& event) {
        if (event.touch(nullptr, Began))
            stage->claimTouch(1, left.get());
    }));
    EXPECT_EQ(touch({{1, Began, {50, 50}}}), "left:began panel:began stage:began panel:cancelled stage:cancelled");
    left->dispose();
    EXPECT_EQ(touch({{1, Ended, {95, 50}}}), "") << "nobody inherits a claim";
}

TEST_F(TouchesTest, FingersMakeGestures)
{
    using Fingers = std::vector<device::Finger>;
    struct Case {
        const char* what;
        std::vector<std::pair<double, Fingers>> batches; // seconds since the previous one
        std::string recognised;
    };
    // 160 points are an inch: a tap may move up to 24, a swipe must move 48.
    stage->gestures().tap(*panel, 1, scope.bind([&] { heard += " tap1"; }));
    stage->gestures().tap(*panel, 2, scope.bind([&] { heard += " tap2"; }));
    stage->gestures().tap(*left, 1, scope.bind([&] { heard += " tapLeft"; }));
    stage->gestures().swipe(
        *panel, 1, Gestures::Left | Gestures::Right, scope.bind([&](Point way) { heard += way.x > 0 ? " right" : " left"; }));
    stage->gestures().swipe(*panel, 2, Gestures::Up | Gestures::Down, scope.bind([&] { heard += " swipe2"; }));
    stage->gestures().tap(*stage, 4, scope.bind([] {})); // the game has one everywhere
    for (const Case& c :
        std::vector<Case>{
            {"a tap", {{0, {{1, Began, {150, 50}}}}, {0.5, {{1, Ended, {160, 50}}}}}, " tap1"},
            {"the innermost target has it", {{0, {{1, Began, {50, 50}}}}, {0.1, {{1, Ended, {50, 50}}}}}, " tapLeft"},
            {"held too long", {{0, {{1, Began, {150, 50}}}}, {0.7, {{1, Ended, {150, 50}}}}}, ""},
            {"moved too far", {{0, {{1, Began, {150, 50}}}}, {0.1, {{1, Moved, {120, 50}}}}, {0.1, {{1, Ended, {150, 50}}}}}, ""},
            {"two fingers",
                {{0, {{1, Began, {50, 50}}}}, {0.2, {{1, Stationary, {50, 50}}, {2, Began, {150, 50}}}},
                    {0.1, {{1, Ended, {50, 50}}, {2, Stationary, {150, 50}}}}, {0.1, {{2, Ended, {150, 50}}}}},
                " tap2"},
            {"the second too late",
                {{0, {{1, Began, {50, 50}}}}, {0.3, {{1, Stationary, {50, 50}}, {2, Began, {150, 50}}}},
                    {0.1, {{1, Ended, {50, 50}}, {2, Ended, {150, 50}}}}},
                ""},
            {"one beside the target",
                {{0, {{1, Began, {50, 50}}, {2, Began, {350, 50}}}}, {0.1, {{1, Ended, {50, 50}}, {2, Ended, {350, 50}}}}}, ""},
            {"a swipe, once",
                {{0, {{1, Began, {150, 50}}}}, {0.1, {{1, Moved, {90, 55}}}}, {0.1, {{1, Moved, {10, 50}}}},
                    {0.1, {{1, Ended, {10, 50}}}}},
                " left"},
            {"a thumb rests at the edge",
                {{0, {{1, Began, {350, 50}}}}, {1, {{1, Stationary, {350, 50}}, {2, Began, {150, 50}}}},
                    {0.1, {{1, Stationary, {350, 50}}, {2, Ended, {50, 50}}}}, {1, {{1, Ended, {350, 50}}}}},
                " left"},
            {"a flick within one frame", {{0, {{1, Began, {50, 50}}}}, {0.1, {{1, Ended, {150, 50}}}}}, " right"},
            {"too slow", {{0, {{1, Began, {150, 50}}}}, {0.6, {{1, Ended, {50, 50}}}}}, ""},
            {"another direction", {{0, {{1, Began, {150, 50}}}}, {0.1, {{1, Ended, {140, 0}}}}}, ""},
            {"fingers that only gestures see",
                {{0, {{4, Began, {50, 20}, 0, 0, true}, {5, Began, {70, 20}, 0, 0, true}}},
                    {0.1, {{4, Ended, {50, 80}, 0, 0, true}, {5, Ended, {70, 80}, 0, 0, true}}}},
                " swipe2"},
            {"the window lost the focus", {{0, {{1, Began, {150, 50}}}}, {0.1, {{1, Cancelled, {150, 50}}}}}, ""},
        }) {
        std::string recognised;
        now += 10;
        for (const auto& [later, fingers] : c.batches) {
            std::string all = touch(fingers, later);
            for (const char* gesture : {" tap1", " tap2", " tapLeft", " left", " right", " swipe2"}) {
                size_t at = all.find(gesture);
                if (at != all.npos && all.find(':', at) == all.npos)
                    recognised += gesture;
            }
        }
        EXPECT_EQ(recognised, c.recognised) << c.what;
    }
}

TEST_F(TouchesTest, ASwipeTakesTheTouchAndATapDoesNot)
{
    stage->gestures().swipe(*panel, 1, Gestures::Left, scope.bind([&] { heard += " swipe"; }));
    stage->gestures().tap(*panel, 1, scope.bind([&] { heard += " tap"; }));
    touch({{1, Began, {150, 50}}});
    EXPECT_EQ(touch({{1, Ended, {50, 50}}}), "right:cancelled panel:cancelled swipe") << "no tile opens when a page is turned";
    touch({{1, Began, {150, 50}}});
    EXPECT_EQ(touch({{1, Ended, {150, 50}}}), "right:ended panel:ended tap");

    // A touch that a scroller has claimed isn't a swipe. An object that a tap has removed gets no further events.
    touch({{1, Began, {150, 50}}});
    stage->claimTouch(1, panel.get());
    EXPECT_EQ(touch({{1, Ended, {50, 50}}}), "panel:ended");
    right->on("touch", scope.bind([&](const TouchEvent& event) {
        if (event.touch(right.get(), Ended))
            panel->removeFromParent();
    }));
    touch({{1, Began, {150, 50}}});
    EXPECT_EQ(touch({{1, Ended, {150, 50}}}), "right:ended panel:nothing");
}

TEST_F(TouchesTest, EscapeClosesOneDialog)
{
    auto press = [&](int code) {
        heard.clear();
        stage->press({.isDown = true, .code = code});
        stage->press({.isDown = false, .code = code});
        return heard;
    };
    std::vector<Ref<Container>> dialogs;
    for (int i = 0; i < 3; ++i) {
        dialogs.push_back(make<Container>());
        stage->addChild(dialogs[i]);
        stage->gestures().tap(*dialogs[i], 3, scope.bind([&, i] {
            heard += "closed" + std::to_string(i);
            dialogs[i]->removeFromParent();
        }));
    }
    stage->on("keyUp", scope.bind([&](const KeyEvent& key) {
        heard += "key" + std::to_string(key.code) + " ";
        if (key.code == 27 && dialogs[1]->stage() && !dialogs[2]->stage())
            dialogs[1]->removeFromParent(); // handles the key itself
    }));
    EXPECT_EQ(press(27), "key27 closed2");
    EXPECT_EQ(press(27), "key27 ") << "not the next one too";
    dialogs[0]->setVisible(false);
    EXPECT_EQ(press(27), "key27 ");
    dialogs[0]->setVisible(true);
    EXPECT_EQ(press(65), "key65 ");

    struct Input : Quad {
        void keyed(const KeyEvent& key) override { typed += char(key.code); }
        std::string typed;
    };
    auto input = make<Input>();
    stage->addChild(input);
    stage->setKeyTarget(input.get());
    EXPECT_EQ(press(27), "key27 ") << "Escape ends the typing";
    EXPECT_EQ(input->typed, "\x1b\x1b");
    input->dispose();
    EXPECT_EQ(press(27), "key27 closed0");
}

TEST_F(TouchesTest, TheWheelTurnsWhatLiesUnderThePointer)
{
    panel->on("wheel", scope.bind([&](const WheelEvent& event) {
        heard += event.target()->name() + " " + std::to_string(int(event.notches.y));
    }));
    stage->turnWheel({150, 50}, {0, -2});
    stage->turnWheel({350, 50}, {0, 1});
    EXPECT_EQ(heard, "right -2");
}
