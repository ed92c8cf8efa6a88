#include "Stage.h"
#include "time/AnimationSet.h"

// The steps of a win display: first all cells, then each line in turn, repeated until the display ends.
TEST_F(Motion, AWinDisplayRepeatsUntilItIsTornDown)
{
    for (bool isWaitedFor : {false, true}) {
        auto display = Timeline::make({.onComplete = hear("done")});
        auto flash = [&](const std::string& name) {
            auto step = Timeline::make({.paused = true});
            step->append(Tween::to(*thing, 0.2, {{"alpha", 0}}));
            step->append(Tween::to(*thing, 0.2, {{"alpha", 1}}));
            step->onStart = hear(name);
            return step;
        };
        display->append(flash("all"));
        auto lines = Timeline::make({.repeat = isWaitedFor ? 0 : -1});
        lines->append(flash("first")).append(flash("second"));
        display->append(lines);
        if (isWaitedFor)
            display->append(Tween::call(hear("next spin")));
        step(0.3);
        EXPECT_EQ(takeHeard(), "all");
        step(1.6);
        EXPECT_EQ(takeHeard(), isWaitedFor ? "first second next spin done" : "first second first second");
        if (isWaitedFor)
            continue;
        EXPECT_EQ(display->totalDuration(), std::numeric_limits<double>::infinity());
        step(0.15);
        display->complete(Animation::Fire);
        EXPECT_EQ(takeHeard(), "first second done") << "with the present cycle";
    }
}

TEST_F(Motion, BehindAnEndlessOneTheRestComesWhenItIsCompleted)
{
    auto line = Timeline::make();
    hearAll(*line, "line");
    auto pulse = Tween::to(*thing, 1, {{"x", 10}}, {.repeat = -1});
    hearAll(*pulse, "pulse");
    line->append(pulse).append(Tween::call(hear("call"))).append(Tween::to(*thing, 1, {{"y", 7}}));
    step(10);
    EXPECT_EQ(takeHeard(), "line+ pulse+");
    line->complete(Animation::Fire);
    EXPECT_EQ(takeHeard(), "pulse. call line.");
    EXPECT_EQ(thing->y, 7);
}

TEST_F(Motion, CutShortHalfWayItEndsOnceAndPlaysAgain)
{
    auto reveal = Timeline::make();
    hearAll(*reveal, "reveal");
    auto turn = Tween::to(*thing, 1, {{"x", 10}}, {.ease = ease::linear});
    hearAll(*turn, "turn");
    auto fade = Tween::to(*thing, 1, {{"alpha", 0}}, {.ease = ease::linear});
    hearAll(*fade, "fade");
    reveal->append(turn).append(fade);
    step(0.5);
    EXPECT_EQ(takeHeard(), "reveal+ turn+");
    reveal->complete();
    EXPECT_EQ(takeHeard(), "turn! fade! reveal!") << "silent, but whoever waits for the end hears of it";
    EXPECT_EQ(thing->x, 10);
    EXPECT_EQ(thing->alpha, 0);
    reveal->restart();
    EXPECT_EQ(thing->x, 0);
    EXPECT_EQ(thing->alpha, 1);
    step(1.5);
    EXPECT_EQ(takeHeard(), "reveal+ turn+ turn. fade+");
    EXPECT_EQ(thing->alpha, 0.5);
    reveal->kill();
    EXPECT_EQ(takeHeard(), "fade! reveal!");
    EXPECT_EQ(thing->alpha, 0.5) << "where it stands";
    reveal->complete(Animation::Fire);
    EXPECT_EQ(takeHeard(), "") << "that run is over";
    EXPECT_EQ(thing->alpha, 0);
    reveal->restart();
    step(2);
    EXPECT_EQ(takeHeard(), "reveal+ turn+ turn. fade+ fade. reveal.");
}

TEST_F(Motion, ItsEndIsToldOnceWhateverBecomesOfItsTimeline)
{
    auto line = Timeline::make();
    auto child = Tween::to(*thing, 1, {{"x", 10}});
    hearAll(*child, "child");
    line->append(child);
    line->dispose();
    EXPECT_EQ(takeHeard(), "child!");
    child->complete(Animation::Fire);
    EXPECT_EQ(takeHeard(), "") << "that run is over";
    EXPECT_EQ(thing->x, 10);

    auto timer = Timeline::make({.paused = true});
    hearAll(*timer, "timer");
    timer->clear();
    timer->append(Tween::to(*thing, 1, {{"x", 20}}));
    timer->complete(Animation::Fire);
    EXPECT_EQ(takeHeard(), "timer+ timer.") << "as if it had always been filled so";
}

TEST_F(Motion, NoWayLeadsBackFromBehindAnEndlessOne)
{
    for (Animation::Events events : {Animation::Silent, Animation::Fire}) {
        auto line = Timeline::make();
        line->append(Tween::fromTo(*thing, 1, {{"x", 0}}, {{"x", 10}}, {.ease = ease::linear, .repeat = -1}));
        line->complete();
        EXPECT_EQ(thing->x, 10);
        line->seek(0.5, events);
        EXPECT_EQ(thing->x, 5) << "so it plays from its beginning";
    }
    auto gone = Timeline::make({.reversed = true, .paused = true});
    gone->append(Tween::to(*thing, 1, {{"x", 10}}));
    gone->dispose();
    gone->complete();
    EXPECT_EQ(thing->x, 5);
}

TEST_F(Motion, PlacesOfChildren)
{
    auto line = Timeline::make({.paused = true});
    auto second = [&](double delay = 0) { return Tween::to(*thing, 1, {{"x", 1}}, {.delay = delay}); };
    line->append(second()).append(second(), -0.7).append(second(0.25));
    EXPECT_NEAR(line->duration(), 2.55, 1e-9);
    line->appendTogether({second(), second()}).hold(0.5);
    EXPECT_NEAR(line->duration(), 4.05, 1e-9);

    struct {
        Value position;
        Timeline::Align align;
        double stagger, length;
    } const table[] = {
        // Appended after two seconds: three children of a second, each with a delay of 0.3.
        {0.5, Timeline::Normal, 0.5, 0.5 + 2 * 0.5 + 0.3 + 1},
        {"+=0", Timeline::Normal, std::nan(""), 2 + 0.3 + 1},
        {"+=1", Timeline::Sequence, 0.1, 2 + 1 + 3 * 1.3 + 2 * 0.1},
        {"-=0.5", Timeline::Start, 0.2, 1.5 + 2 * 0.2 + 1},
        {"-=9", Timeline::Start, 0.6, 2 * 0.6 + 1},
    };
    for (const auto& [position, align, stagger, length] : table) {
        auto placed = Timeline::make({.paused = true});
        placed->hold(2).place({second(0.3), second(0.3), second(0.3)}, position, align, stagger);
        EXPECT_NEAR(placed->duration(), length, 1e-9) << position.toText();
    }
}

// A timeline used as a timer: cleared, filled and restarted for each run, also within its own callback.
TEST_F(Motion, ATimerIsClearedFilledAndRestarted)
{
    auto timer = Timeline::make({.paused = true});
    int runs = 0;
    auto start = [&](double seconds) {
        timer->clear();
        timer->append(Tween::fromTo(*thing, seconds, {{"x", 1}}, {{"x", 0}}, {.ease = ease::linear}));
        timer->restart();
    };
    timer->onComplete = scope.bind([&] {
        if (++runs < 3)
            start(1);
    });
    start(2);
    step(1);
    EXPECT_EQ(thing->x, 0.5);
    EXPECT_EQ(timer->progress(), 0.5);
    start(1);
    step(0.9);
    EXPECT_EQ(runs, 0);
    frames(60 * 5);
    EXPECT_EQ(runs, 3);
    EXPECT_FALSE(timer->isRunning());

    auto empty = Timeline::make({.onComplete = hear("no chips")});
    frames(1);
    EXPECT_EQ(takeHeard(), "no chips");
    empty->append(Tween::to(*thing, 1, {{"y", 5}}));
    frames(70);
    EXPECT_EQ(thing->y, 0) << "it does not wake by itself";
    empty->play();
    frames(70);
    EXPECT_EQ(thing->y, 5);
}

// Callbacks that change their own animation or others.
TEST_F(Motion, CallbacksChangeTheCourse)
{
    auto build = [&](std::function<void(Timeline&)> change) {
        takeHeard();
        auto line = Timeline::make();
        hearAll(*line, "line");
        auto first = Tween::to(*thing, 0.1, {{"x", 1}});
        hearAll(*first, "a");
        first->onComplete = scope.bind([this, change, line = line.get()] {
            heard += " now";
            change(*line);
        });
        auto second = Tween::to(*thing, 0.1, {{"x", 2}});
        hearAll(*second, "b");
        line->append(first).append(second);
        step(0.15);
        step(0.15);
        freeReleasedObjects();
        return takeHeard();
    };
    EXPECT_EQ(build([](Timeline& line) { line.kill(); }), "line+ a+ now b! line!");
    EXPECT_EQ(build([](Timeline& line) { line.dispose(); }), "line+ a+ now b! line!");
    EXPECT_EQ(build([](Timeline& line) { line.complete(Animation::Fire); }), "line+ a+ now b+ b. line.");
    EXPECT_EQ(build([](Timeline& line) { line.pause(); }), "line+ a+ now");
    EXPECT_EQ(build([](Timeline& line) { line.clear(); }), "line+ a+ now b! line.");
    EXPECT_EQ(build([&](Timeline&) { thing->dispose(); }), "line+ a+ now b+ b. line.");
    EXPECT_EQ(build([](Timeline&) { throw std::runtime_error("a callback that fails"); }), "line+ a+ now b+ b. line.");
    EXPECT_EQ(kernel.takeReported(), std::vector<std::string>({"a callback that fails"}));
    int restarts = 0;
    EXPECT_EQ(build([&](Timeline& line) {
        if (restarts++ == 0)
            line.restart();
    }),
        "line+ a+ now b! line! line+ a+ now b+");
}

// A setter that starts an animation itself: a counter that ends its last count when it gets a new value.
TEST_F(Motion, WhatIsMovedMayMoveByItself)
{
    struct Counter : Thing {
        Ref<Animation> count;
        int counts = 0;
        double target() const { return x; }
        void setTarget(double to)
        {
            if (++counts > 1000)
                throw std::runtime_error("it never ends");
            if (count)
                count->complete(Animation::Fire);
            count = Tween::to(*this, 1, {{"x", to}});
        }
        static void describe(Describe<Counter>& c)
        {
            c.base<Thing>();
            c.property<&Counter::target, &Counter::setTarget>();
        }
    };
    const auto counter = make<Counter>();
    auto line = Timeline::make();
    hearAll(*line, "line");
    line->append(Tween::to(*counter, 0.1, {{"target", 7}})).append(Tween::to(*thing, 0.1, {{"x", 2}}));
    frames(20);
    EXPECT_EQ(takeHeard(), "line+ line.");
    EXPECT_EQ(thing->x, 2);
    EXPECT_LT(counter->counts, 12);
    frames(60);
    EXPECT_EQ(counter->x, 7);
}

TEST_F(Motion, ReversedInTheMiddleItGoesBack)
{
    auto line = Timeline::make({.yoyo = true});
    hearAll(*line, "line");
    auto move = Tween::to(*thing, 1, {{"x", 10}}, {.ease = ease::linear});
    hearAll(*move, "move");
    line->append(move).call(hear("call"), 1);
    step(0.4);
    line->reversed = true;
    step(0.2);
    EXPECT_NEAR(thing->x, 2, 1e-9);
    step(0.2);
    EXPECT_EQ(takeHeard(), "line+ move+ move< line<");
    EXPECT_EQ(thing->x, 0);
    line->reversed = false;
    line->play();
    step(2);
    EXPECT_EQ(takeHeard(), "move+ move. call line.");
    line->seek(0.5);
    EXPECT_EQ(thing->x, 5);
    EXPECT_FALSE(line->isRunning());
}

TEST_F(Motion, TooManyTurnsAreSkipped)
{
    auto mad = Tween::to(*thing, 1e-5, {{"x", 5}}, {.repeat = 1000000000});
    hearAll(*mad, "mad");
    step(0.25);
    EXPECT_EQ(takeHeard(), "mad+ mad.");
    int turns = 0;
    auto flutter = Timeline::make({.repeat = -1});
    flutter->call(scope.bind([&] { ++turns; }), 0);
    frames(30);
    EXPECT_NEAR(turns, 30, 1) << "once a frame";
    flutter->complete();
    EXPECT_FALSE(flutter->isRunning());
}

TEST_F(Motion, CopiesStartFresh)
{
    auto letters = std::vector{make<Thing>(), make<Thing>()};
    auto drop = Timeline::make({.delay = 0.1, .paused = true});
    drop->append(Tween::from(*thing, 0.5, {{"y", "-=50"}}, {.ease = ease::linear}));
    drop->append(Tween::to(*thing, 0.5, {{"alpha", 0}}, {.ease = ease::linear}));
    auto all = Timeline::make();
    for (size_t i = 0; i < letters.size(); ++i) {
        letters[i]->y = 100;
        all->insert(drop->clone(letters[i].get()), 0.2 * double(i));
    }
    EXPECT_EQ(letters[0]->y, 50);
    step(0.35);
    EXPECT_NEAR(letters[0]->y, 75, 1e-9);
    EXPECT_NEAR(letters[1]->y, 55, 1e-9);
    step(0.75);
    EXPECT_NEAR(letters[0]->alpha, 0, 1e-9) << "steps keep their places";
    EXPECT_NEAR(letters[1]->alpha, 0.4, 1e-9);
}

// Animations with ids, as process managers use them.
TEST_F(Motion, IdsOfTrackedAnimations)
{
    AnimationSet set;
    set.onNameTaken = hear("taken");
    auto make = [&](const std::string& name) {
        auto tween = Tween::to(*thing, 1, {{"x", 10}});
        hearAll(*tween, name);
        return tween;
    };
    auto first = make("a");
    EXPECT_EQ(set.add("spin", first), first);
    EXPECT_EQ(set.add("spin", first), first);
    step(0.1);
    EXPECT_EQ(takeHeard(), "a+") << "the same one again changes nothing";
    set.add("spin", make("b"));
    EXPECT_EQ(takeHeard(), "a. taken");
    EXPECT_TRUE(set.has("spin"));
    EXPECT_EQ(set.add("spin", nullptr), nullptr);
    EXPECT_EQ(takeHeard(), "b+ b. taken");
    EXPECT_FALSE(set.has("spin"));

    // The id is released before the callback, so the next animation can use it.
    auto looping = make("c");
    looping->onComplete = scope.bind([&] {
        heard += set.has("spin") ? " used" : " free";
        set.add("spin", make("d"));
    });
    set.add("spin", looping);
    step(1);
    EXPECT_EQ(takeHeard(), "c+ free");
    EXPECT_TRUE(set.has("spin"));
    set.kill("spin");
    EXPECT_EQ(takeHeard(), "d!");
    set.kill("spin");
    set.complete("nothing");

    set.add("one", make("e"));
    set.add("two", make("f"));
    step(0.1);
    takeHeard();
    set.completeAll();
    EXPECT_EQ(takeHeard(), "e! f!");
    set.add("one", make("g"));
    auto loose = make("h");
    set.addUntracked(loose);
    set.completeAll(Animation::Fire);
    EXPECT_EQ(takeHeard(), "g+ g.");
    set.purge();
    EXPECT_EQ(takeHeard(), "h!");
}

TEST_F(Motion, APausedSetHoldsWhatItHad)
{
    AnimationSet set;
    auto other = make<Thing>();
    auto single = Tween::to(*other, 1, {{"x", 10}}, {.ease = ease::linear});
    set.add("single", single);
    set.addUntracked(Tween::to(*thing, 1, {{"x", 10}}, {.ease = ease::linear, .onComplete = hear("done")}));
    step(0.2);
    single->pause();
    set.pause();
    set.add("late", Tween::to(*thing, 1, {{"y", 10}}, {.ease = ease::linear}));
    step(0.5);
    freeReleasedObjects();
    EXPECT_NEAR(thing->x, 2, 1e-9);
    EXPECT_NEAR(thing->y, 5, 1e-9) << "what is added to a paused set runs";
    set.resume();
    step(0.8);
    EXPECT_EQ(takeHeard(), "done");
    EXPECT_NEAR(other->x, 2, 1e-9) << "it was paused by itself";
    single->play();
    step(1);
    EXPECT_EQ(other->x, 10);
    EXPECT_FALSE(set.has("single"));
}
