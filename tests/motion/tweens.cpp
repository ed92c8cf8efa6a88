#include "Stage.h"

TEST(Eases, FollowTheTable)
{
    struct {
        const char* family;
        double in25, in50, out25, inOut75;
    } const table[] = {
        {"Linear", 0.25, 0.5, 0.25, 0.75},
        {"Quad", 0.0625, 0.25, 0.4375, 0.875},
        {"Cubic", 0.015625, 0.125, 0.578125, 0.9375},
        {"Quart", 0.00390625, 0.0625, 0.683594, 0.96875},
        {"Quint", 0.000976562, 0.03125, 0.762695, 0.984375},
        {"Sine", 0.0761205, 0.292893, 0.382683, 0.853553},
        {"Expo", 0.00455215, 0.030303, 0.824028, 0.984848},
        {"Circ", 0.0317542, 0.133975, 0.661438, 0.933013},
        {"Back", -0.0641366, -0.0876975, 0.81741, 1.04385},
        {"Bounce", 0.0273438, 0.234375, 0.472656, 0.882812},
        {"Elastic", -0.00552427, -0.015625, 0.911612, 1.00781},
    };
    for (const auto& [family, in25, in50, out25, inOut75] : table) {
        std::string name = family;
        Ease in = Ease::named(name + ".easeIn"), out = Ease::named(name + ".EASEOUT"), inOut = Ease::named(name + ".easeInOut");
        EXPECT_NEAR(in(0.25), in25, 1e-6) << name;
        EXPECT_NEAR(in(0.5), in50, 1e-6) << name;
        EXPECT_NEAR(out(0.25), out25, 1e-6) << name;
        EXPECT_NEAR(inOut(0.75), inOut75, 1e-5) << name;
        for (Ease ease : {in, out, inOut}) {
            EXPECT_EQ(ease(0), 0) << name;
            EXPECT_EQ(ease(1), 1) << name;
        }
    }
    EXPECT_EQ(Ease::named("Linear.easeNone"), ease::linear);
    EXPECT_EQ(Ease::named("easeIn"), ease::cubicIn);
    EXPECT_EQ(Ease::named("Quad.sideways"), Ease());
    EXPECT_EQ(Ease(), ease::quadOut);
}

TEST(Paths, AreMeasuredByLength)
{
    Path line = Path::through({{0, 0}, {300, 0}, {300, 100}}, 0);
    EXPECT_NEAR(line.at(0.5).x, 200, 1e-9);
    EXPECT_NEAR(line.at(0.875).y, 50, 1e-9);
    EXPECT_NEAR(line.angleAt(0.9), M_PI / 2, 1e-9);
    EXPECT_NEAR(line.at(1.25).y, 200, 1e-9) << "an overshooting ease runs straight on";
    EXPECT_NEAR(line.at(-0.25).x, -100, 1e-9);

    Path wave = Path::through({{0, 0}, {100, 10}, {200, -10}, {300, 0}});
    double nearest = 100;
    for (double t = 0; t <= 1; t += 0.001)
        nearest = std::min(nearest, std::hypot(wave.at(t).x - 200, wave.at(t).y + 10));
    EXPECT_LT(nearest, 0.3) << "it passes through its points";

    Path arc = Path::quadratic({0, 0}, {50, 100}, {100, 0});
    EXPECT_NEAR(arc.at(0.5).x, 50, 0.01);
    EXPECT_NEAR(arc.at(0.5).y, 50, 0.01);
    double step = std::hypot(arc.at(0.1).x, arc.at(0.1).y),
           later = std::hypot(arc.at(0.6).x - arc.at(0.5).x, arc.at(0.6).y - arc.at(0.5).y);
    EXPECT_NEAR(step, later, 0.6) << "constant speed";
}

TEST_F(Motion, SixtyFramesEndASecond)
{
    auto tween = Tween::to(*thing, 1, {{"x", 100}}, {.ease = ease::linear});
    hearAll(*tween, "a");
    frames(59);
    EXPECT_EQ(takeHeard(), "a+");
    EXPECT_NEAR(thing->x, 100 * 59. / 60, 1e-9);
    EXPECT_TRUE(tween->isRunning());
    frames(1);
    EXPECT_EQ(takeHeard(), "a.");
    EXPECT_EQ(thing->x, 100) << "exactly";
    EXPECT_FALSE(tween->isRunning());
    frames(5);
    EXPECT_EQ(takeHeard(), "");
}

TEST_F(Motion, ValuesOfEveryKind)
{
    thing->x = 10;
    thing->color = 0x0000FF;
    auto tween = Tween::to(*thing, 1,
        {{"x", "+=20"}, {"y", "5"}, {"color", "#FF0001"}, {"visible", false}, {"name", "no"}, {"z", 1}}, {.ease = ease::linear});
    step(0.5);
    EXPECT_EQ(thing->x, 20);
    EXPECT_EQ(thing->y, 2.5);
    EXPECT_EQ(thing->color, Color(0x800080)) << "channel by channel, to the nearest whole number";
    EXPECT_TRUE(thing->visible) << "until the fade is over";
    step(0.5);
    EXPECT_EQ(thing->color, Color(0xFF0001));
    EXPECT_FALSE(thing->visible);

    tween = Tween::fromTo(*thing, 1, {{"alpha", 0}, {"visible", true}}, {{"alpha", 0.5}, {"rotation", 9}});
    EXPECT_EQ(thing->alpha, 0) << "shown when made";
    EXPECT_TRUE(thing->visible);
    step(1);
    EXPECT_EQ(thing->alpha, 0.5);
    EXPECT_EQ(thing->rotation, 9) << "more than a turn";

    thing->x = std::nan("");
    tween = Tween::to(*thing, 1, {{"x", 7}});
    step(0.5);
    EXPECT_TRUE(std::isnan(thing->x)) << "nothing to glide from";
    step(0.5);
    EXPECT_EQ(thing->x, 7);
}

// A panel that fades in, interrupted and restarted several times.
TEST_F(Motion, AnInterruptedPopInKeepsItsHomeValue)
{
    thing->alpha = 0.8;
    auto popIn = Tween::from(*thing, 0.3, {{"alpha", 0}});
    for (int i = 0; i < 10; ++i) {
        step(0.1);
        popIn->restart();
        EXPECT_EQ(thing->alpha, 0);
    }
    step(1);
    EXPECT_EQ(thing->alpha, 0.8);
    thing->alpha = 0.6;
    popIn->invalidate();
    popIn->restart();
    step(1);
    EXPECT_EQ(thing->alpha, 0.6) << "its new home";
}

TEST_F(Motion, TheTweenThatBeganLaterHasTheProperty)
{
    auto show = Tween::to(*thing, 1, {{"alpha", 1}, {"x", 10}}, {.ease = ease::linear});
    thing->alpha = 0;
    step(0.5);
    auto hide = Tween::to(*thing, 0.2, {{"alpha", 0}}, {.ease = ease::linear});
    step(0.1);
    EXPECT_EQ(thing->alpha, 0.25);
    step(0.3);
    EXPECT_EQ(thing->alpha, 0) << "it stays hidden although showing goes on";
    EXPECT_EQ(thing->x, 9);
    show->complete();
    EXPECT_EQ(thing->alpha, 0);
    EXPECT_EQ(thing->x, 10);

    auto pulse = Tween::to(*thing, 0.5, {{"y", 10}}, {.ease = ease::linear, .repeat = -1});
    step(0.1);
    auto highlight = Tween::to(*thing, 0.1, {{"y", 50}});
    step(0.2);
    EXPECT_EQ(thing->y, 50);
    step(0.3);
    EXPECT_NEAR(thing->y, 2, 1e-9) << "the next cycle has it again";
    pulse->kill();
}

TEST_F(Motion, TargetsMayGoAndTheRunStillEnds)
{
    auto other = make<Thing>();
    auto both = Tween::to(Tween::Targets{thing.get(), other.get()}, 1, {{"x", 10}});
    hearAll(*both, "both");
    step(0.5);
    thing = nullptr;
    step(0.5);
    EXPECT_EQ(takeHeard(), "both+ both.");
    EXPECT_EQ(other->x, 10);

    // An endless tween whose target is disposed and that has no callbacks ends by itself.
    auto pulse = Tween::to(*other, 0.1, {{"x", 20}}, {.repeat = -1});
    step(0.05);
    other->dispose();
    step(0.25);
    EXPECT_FALSE(pulse->isRunning());
}

TEST_F(Motion, NumbersCallsAndPaths)
{
    std::vector<double> written;
    Tween::number(0, 10, 1, scope.bind([&](double number) { written.push_back(number); }), {.ease = ease::linear});
    step(0.5);
    step(0.5);
    EXPECT_EQ(written.front(), 0);
    EXPECT_EQ(written.back(), 10);
    EXPECT_NE(std::ranges::find(written, 5), written.end());

    Tween::call(hear("called"));
    EXPECT_EQ(takeHeard(), "");
    frames(1);
    EXPECT_EQ(takeHeard(), "called");

    Value arc = Value::map({{"values",
                                Value::list({Value::map({{"x", 0}, {"y", 0}}), Value::map({{"x", 50}, {"y", 100}}),
                                    Value::map({{"x", 100}, {"y", 0}})})},
        {"type", "quadratic"}, {"autoRotate", Value::list({"x", "y", "rotation", 0, true})}, {"ease", "Linear.easeNone"}});
    TweenData data(Value::map({{"bezier", arc}, {"alpha", 0}, {"delay", 0.5}, {"ease", "Quad.easeIn"}, {"overwrite", 0}}));
    EXPECT_EQ(data.changes.size(), 1u);
    EXPECT_EQ(data.settings.delay, 0.5);
    Tween::to(*thing, 1, data.changes, data.settings);
    step(1);
    EXPECT_NEAR(thing->x, 50, 0.01);
    EXPECT_NEAR(thing->y, 50, 0.01);
    EXPECT_NEAR(thing->rotation, 0, 0.01);
    EXPECT_EQ(thing->alpha, 0.75) << "the path has an ease of its own";
}

TEST_F(Motion, WhatStartsWhenMovesWhen)
{
    // One tween starts before the clocks advance, and one within them.
    auto early = Tween::to(*thing, 1, {{"x", 60}}, {.ease = ease::linear});
    Ref<Tween> late;
    kernel.clock.after(0, scope.bind([&] { late = Tween::to(*thing, 1, {{"y", 60}}, {.ease = ease::linear}); }));
    kernel.frames(1);
    EXPECT_NEAR(thing->x, 1, 1e-9);
    EXPECT_NEAR(thing->y, 0, 1e-9);
    kernel.frames(1);
    EXPECT_NEAR(thing->y, 1, 1e-9);
    kernel.clock.after(0, scope.bind([&] { late->restart(); }));
    kernel.frames(1);
    EXPECT_NEAR(thing->x, 3, 1e-9);
    EXPECT_NEAR(thing->y, 0, 1e-9) << "from the next frame on";
    auto ahead = Tween::number(
        0, 10, 4, scope.bind([&](double number) { thing->rotation = number; }), {.delay = -1, .ease = ease::linear});
    kernel.frames(1, 0.2);
    EXPECT_NEAR(thing->rotation, 3, 1e-9) << "one second in";
}
