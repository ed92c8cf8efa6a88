#include "ui/ControlScreen.h"
#include "ui/controls/OdometerLabel.h"

using namespace ui::controls;
using text::AnimatedBitmapFontTextRenderer;

namespace {

class Counters : public testing::Test {
protected:
    template <class L> Ref<L> add()
    {
        auto label = screen.add<L>();
        label->setFont(font);
        label->setSize(200, 24);
        label->on("removed", scope.bind([] {}));
        return label;
    }
    template <class L> static AnimatedBitmapFontTextRenderer& renderer(L& label)
    {
        return static_cast<AnimatedBitmapFontTextRenderer&>(label.textRenderer());
    }
    // The positions of the visible characters, from left to right.
    template <class L> static std::vector<Point> places(L& label)
    {
        std::vector<Point> places;
        for (int i = 0; i < label.textRenderer().numChildren(); ++i) {
            const display::DisplayObject& character = *label.textRenderer().childAt(i);
            if (character.visible())
                places.push_back({character.x(), character.y()});
        }
        std::ranges::sort(places, {}, &Point::x);
        return places;
    }

    ControlScreen screen;
    Ref<display::BitmapFont> font = testFont();
    Scope scope;
};

}

TEST_F(Counters, CharactersStandWhereTheFontSays)
{
    auto label = add<AnimatedLabel>();
    label->setText("12\n3");
    screen.frames(1);
    EXPECT_EQ(places(*label), (std::vector<Point>{{5, 12}, {5, 36}, {15, 12}}));
    label->setText("1\u202F2");
    screen.frames(1);
    EXPECT_EQ(places(*label).back(), (Point{25, 12})) << "the blank of French numbers";
    label->setText("12\n3");
    label->setAlign(display::TextAlign::Center);
    screen.frames(1);
    EXPECT_EQ(places(*label).front(), (Point{95, 12}));
    label->setAlign(display::TextAlign::Right);
    label->setText("1x2");
    screen.frames(1);
    EXPECT_EQ(places(*label), (std::vector<Point>{{185, 12}, {195, 12}})) << "what the font lacks takes no room";
    label->setAlign(display::TextAlign::Justify);
    screen.frames(1);
    EXPECT_EQ(places(*label), (std::vector<Point>{{5, 12}, {15, 12}})) << "as on the left";
    label->setText("");
    EXPECT_EQ(label->text(), " ");
    auto spaced = screen.add<AnimatedBitmapFontTextRenderer>();
    spaced->setLooks({.font = font, .letterSpacing = 3});
    spaced->setText("123");
    EXPECT_EQ(spaced->measureText().width, 36) << "no space after the last character";

    label->setText("1234567890");
    label->setWidth(75);
    label->setShrinkToFit(true);
    screen.frames(2);
    EXPECT_EQ(renderer(*label).looks().size, 15) << "the largest whole size that fits";
    label->setWidth(1);
    screen.frames(2);
    EXPECT_EQ(renderer(*label).looks().size, 4);
    label->setShrinkToFit(false);
    screen.frames(2);
    EXPECT_FALSE(isSet(renderer(*label).looks().size));
}

TEST_F(Counters, CharactersComeStayAndGo)
{
    auto label = add<AnimatedLabel>();
    auto movement = [](const char* json) { return make<animations::AnimationTween>(json::read(json)); };
    label->setMovement(AnimatedLabel::Moment::In,
        {movement(R"({"_type": "Tween", "duration": 0.5, "ease": "Linear.easeNone", "from": {"alpha": 0}})"), 0.25});
    label->setMovement(AnimatedLabel::Moment::Out,
        {movement(R"({"_type": "Tween", "duration": 0.5, "ease": "Linear.easeNone", "to": {"y": "+=100"}})"), 0});
    label->setMovement(AnimatedLabel::Moment::Idle,
        {movement(R"({"_type": "FullTween", "duration": 1, "to": {"rotation": 1}, "repeat": -1, "yoyo": true})"), 0});
    std::string ended;
    auto note = [&](const char* what) { return scope.bind([&ended, what] { ended += what; }); };
    renderer(*label).animateInCompleteCallback = note("in ");
    renderer(*label).animateOutCompleteCallback = note("out ");
    renderer(*label).animateCompleteCallback = note("all ");
    label->setText("12");
    screen.frames(1);
    auto alpha = [&](int i) { return label->textRenderer().childAt(i)->alpha(); };
    screen.seconds(0.25);
    EXPECT_NEAR(alpha(0), 0.5, 0.05);
    EXPECT_NEAR(alpha(1), 0, 0.05) << "it comes later";
    EXPECT_TRUE(renderer(*label).isAnimating());
    screen.seconds(1);
    EXPECT_EQ(alpha(1), 1);
    EXPECT_FALSE(renderer(*label).isAnimating());
    EXPECT_NE(label->textRenderer().childAt(0)->rotation(), 0) << "idle";

    label->invalidate(); // as when the window's size changes
    screen.frames(1);
    EXPECT_EQ(alpha(0), 1) << "the same text stays";
    EXPECT_FALSE(renderer(*label).isAnimating());

    label->setText("34");
    screen.seconds(0.25);
    EXPECT_EQ(places(*label).size(), 4u) << "two go and two come";
    screen.seconds(1);
    EXPECT_EQ(places(*label).size(), 2u);
    EXPECT_EQ(places(*label)[0], (Point{5, 12}));
    EXPECT_EQ(ended, "in all out in all ");
    // Each character is removed at the end of its own animation.
    label->setMovement(AnimatedLabel::Moment::Out, {movement(R"({"_type": "Tween", "duration": 0.2, "to": {"y": "+=100"}})"), 1});
    label->setText("5");
    screen.seconds(0.5);
    EXPECT_EQ(places(*label).size(), 2u);
    label->setText("5");
    renderer(*label).forceDraw();
    screen.frames(2);
    label->dispose(); // during the animations
    screen.frames(3);
}

TEST_F(Counters, RollToTheirTargetsInTime)
{
    struct Case {
        const char* what;
        std::function<void(OdometerLabel&)> configure;
        double from, to, seconds; // seconds until it reports its end
        const char* early; // the text after the first step
    } cases[] = {
        {"30 steps of 0.1 s", [](OdometerLabel& it) { it.configureTime(3, 0.1); }, 0, 300, 3, "10"},
        {"steps are never below 1", [](OdometerLabel& it) { it.configureTime(1, 0.01); }, 0, 50, 0.5, "1"},
        {"steps of 1", [](OdometerLabel& it) { it.configureStep(1, 0.1); }, 0, 30, 3, "1"},
        {"nothing is said", [](OdometerLabel&) {}, 0, 10, 7.5, "1"},
        {"downwards", [](OdometerLabel& it) { it.configureTime(1, 0.1); }, 1000, 0, 1, "900"},
        {"the wrong way", [](OdometerLabel& it) { it.configureStep(1, 0.1); }, 100, 50, 0, "50"},
        {"steps of nothing", [](OdometerLabel& it) { it.configureStep(0, 0.1); }, 0, 30, 3, "1"},
        {"no time for a digit", [](OdometerLabel& it) { it.configureStep(1, 0); }, 0, 50, 0, "50"},
        {"the text does not change",
            [](OdometerLabel& it) {
                it.configureStep(1, 0.1);
                it.formatFunction = [](double value) { return std::to_string(int(value) / 10); };
            },
            0, 30, 3, "0"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        auto label = add<OdometerLabel>();
        label->forceValue(each.from);
        each.configure(*label);
        int reached = 0, frames = 0;
        label->onTargetReached.add(scope.bind([&] { ++reached; }));
        label->setTargetValue(each.to + 1);
        label->setTargetValue(each.to);
        screen.frames(1);
        EXPECT_EQ(label->text(), each.early);
        for (; !reached && frames < 1000; ++frames)
            screen.frames(1);
        EXPECT_NEAR(frames / 60., each.seconds, 0.04);
        EXPECT_EQ(label->value(), each.to);
        screen.seconds(2);
        EXPECT_EQ(reached, 1);
        label->dispose();
    }
}

TEST_F(Counters, OnlyDigitsThatChangeMove)
{
    auto label = add<OdometerLabel>();
    label->forceValue(100);
    label->configureStep(1, 0.5);
    screen.frames(1);
    label->setTargetValue(101);
    screen.seconds(0.25);
    const std::vector<Point> rolling = places(*label);
    ASSERT_EQ(rolling.size(), 4u);
    EXPECT_EQ(rolling[0].y, 12);
    EXPECT_EQ(rolling[1].y, 12);
    EXPECT_NEAR(std::abs(rolling[2].y - rolling[3].y), 1.05 * 24, 1e-9) << "one follows the other";
    screen.seconds(0.3);
    EXPECT_EQ(places(*label), (std::vector<Point>{{5, 12}, {15, 12}, {25, 12}}));

    label->setTargetValue(200);
    screen.frames(3);
    label->setPaused(true);
    screen.seconds(2);
    EXPECT_EQ(label->value(), 102);
    label->setPaused(false);
    screen.frames(1);
    EXPECT_EQ(label->value(), 103);
    label->forceValue(500);
    label->onTargetReached.add(scope.bind([] { ADD_FAILURE() << "it counts nothing"; }));
    label->setPaused(false);
    screen.frames(2);
    EXPECT_EQ(label->targetValue(), 500);
    EXPECT_EQ(places(*label), (std::vector<Point>{{5, 12}, {15, 12}, {25, 12}}));
    // Counting down first must not stop later counts.
    auto next = add<OdometerLabel>();
    next->forceValue(100);
    next->setTargetValue(0);
    screen.frames(2);
    EXPECT_EQ(next->value(), 0);
    next->setTargetValue(500);
    screen.seconds(3);
    EXPECT_GT(next->value(), 0);
    EXPECT_LT(next->value(), 500);

    auto balance = add<OdometerLabel>();
    balance->setWidth(75);
    balance->setShrinkToFit(true);
    screen.frames(2);
    balance->forceValue(12345);
    const double own = places(*balance).back().x;
    balance->forceValue(9e15);
    screen.frames(2);
    EXPECT_LT(places(*balance).back().x, 75) << "a value that doesn't roll is fitted, too";
    balance->forceValue(12345);
    EXPECT_EQ(places(*balance).back().x, own);
}
