#include "base/Error.h"
#include "base/Scope.h"
#include "time/FrameClock.h"
#include <gtest/gtest.h>

namespace {

using Events = std::vector<std::string>;

class Clocks : public testing::Test {
protected:
    auto note(std::string event)
    {
        return scope.bind([this, event] { events.push_back(event); });
    }
    Events take() { return std::exchange(events, {}); }

    Events events;
    FrameClock clock;
    Scope scope;
};

class Mover : public Object, public Animatable {
public:
    explicit Mover(Events& events, std::string name)
        : events(events)
        , name(std::move(name))
    {
    }
    void advanceTime(double) override
    {
        events.push_back(name);
        if (then)
            then();
    }
    Events& events;
    std::string name;
    std::function<void()> then;
};

}

// The advances in which a call happens.
TEST_F(Clocks, CallsComeWhenTheyAreDue)
{
    constexpr double sixtieth = 1.0 / 60;
    struct Case {
        const char* what;
        std::function<Call(FrameClock&, Callback<>)> ask;
        double elapsed;
        int advances;
        std::vector<int> calls;
    };
    const Case cases[] = {
        {"no delay: the next advance", [](auto& c, auto f) { return c.after(0, f); }, 0, 3, {1}},
        {"a delay below 0", [](auto& c, auto f) { return c.after(-1, f); }, 0.1, 3, {1}},
        {"sixty frames are a second", [](auto& c, auto f) { return c.after(1, f); }, sixtieth, 70, {60}},
        {"one long advance", [](auto& c, auto f) { return c.after(1, f); }, 3.5, 2, {1}},
        {"no frames: the first advance", [](auto& c, auto f) { return c.afterFrames(0, f); }, 0, 3, {1}},
        {"two frames: the third advance", [](auto& c, auto f) { return c.afterFrames(2, f); }, 5, 4, {3}},
        {"each second in steps of 0.4", [](auto& c, auto f) { return c.every(1, f); }, 0.4, 10, {3, 5, 8, 10}},
        {"one call for 3.5 s, 0.5 s carried over", [](auto& c, auto f) { return c.every(1, f); }, 3.5, 3, {1, 2, 3}},
        {"a second in sixtieths, without drifting", [](auto& c, auto f) { return c.every(1, f); }, sixtieth, 200, {60, 120, 180}},
        {"no period: each advance", [](auto& c, auto f) { return c.every(0, f); }, 0, 3, {1, 2, 3}},
    };
    for (const Case& test : cases) {
        FrameClock own;
        std::vector<int> calls;
        int advance = 0;
        Call call = test.ask(own, scope.bind([&] { calls.push_back(advance); }));
        EXPECT_TRUE(calls.empty()) << "never inside the call that asks";
        for (advance = 1; advance <= test.advances; ++advance)
            own.advanceTime(test.elapsed);
        EXPECT_EQ(calls, test.calls) << test.what;
    }
}

TEST_F(Clocks, APeriodChangesWithoutLosingTheTimePassed)
{
    Call call = clock.every(5, note("tick"));
    clock.advanceTime(3);
    call.setPeriod(3.5);
    clock.advanceTime(0.5);
    EXPECT_EQ(take(), Events({"tick"}));
    clock.advanceTime(3);
    call.restart();
    clock.advanceTime(3);
    EXPECT_EQ(take(), Events());
    clock.advanceTime(0.5);
    EXPECT_EQ(take(), Events({"tick"}));
    call.cancel();
    EXPECT_FALSE(call.isPending());
    clock.advanceTime(10);
    EXPECT_EQ(take(), Events());
}

TEST_F(Clocks, APausedClockKeepsWhatIsLeft)
{
    FrameClock view;
    clock.add(view);
    Call call = view.after(3, note("late"));
    clock.advanceTime(2);
    view.pause();
    clock.advanceTime(5);
    view.resume();
    clock.advanceTime(0.9);
    EXPECT_TRUE(call.isPending());
    clock.advanceTime(0.1);
    EXPECT_EQ(take(), Events({"late"}));
}

TEST_F(Clocks, AMemberKeepsOneCallRunning)
{
    Call kept = clock.after(1, note("replaced"));
    const Call copy = kept;
    kept = copy; // the same call goes on
    EXPECT_TRUE(kept.isPending());
    kept = clock.every(1, note("tick"));
    EXPECT_FALSE(copy.isPending());
    clock.advanceTime(1);
    EXPECT_EQ(take(), Events({"tick"}));

    std::vector<Call> several{clock.after(1, note("a")), clock.after(1, note("b")), clock.after(1, note("c"))};
    several.erase(several.begin()); // moves the others, which go on
    kept = {};
    clock.advanceTime(1);
    EXPECT_EQ(take(), Events({"b", "c"}));
}

// Calls run in the order in which they were added. Changes made by a call apply at once.
TEST_F(Clocks, CallsMayChangeTheirClock)
{
    Ref<Mover> mover = make<Mover>(events, "mover");
    Ref<Mover> removed = make<Mover>(events, "removed");
    FrameClock view;
    Call cancelled;
    clock.after(0, note("first"));
    clock.add(*mover);
    clock.add(*mover);
    clock.after(0, scope.bind([&] {
        events.push_back("changes");
        clock.remove(*removed);
        cancelled.cancel();
        clock.after(0, note("next"));
        view.after(0, note("next on a clock behind"));
        FrameClock own;
        own.after(1, note("by hand"));
        own.advanceTime(1);
    }));
    clock.add(*removed);
    cancelled = clock.after(0, note("cancelled"));
    clock.add(view);
    clock.after(0, note("last"));
    clock.advanceTime(0.1);
    EXPECT_EQ(take(), Events({"first", "mover", "changes", "by hand", "last"}));
    clock.advanceTime(0.1);
    EXPECT_EQ(take(), Events({"mover", "next on a clock behind", "next"}));
    EXPECT_FALSE(clock.contains(*removed));
}

TEST_F(Clocks, AClockClearedByOneOfItsCallsIsEmpty)
{
    Ref<Mover> mover = make<Mover>(events, "mover");
    clock.every(0, note("every"));
    clock.after(0, scope.bind([&] {
        clock.clear();
        clock.after(0, note("new"));
    }));
    clock.add(*mover);
    Call rest = clock.after(0, note("rest"));
    clock.advanceTime(0.1);
    EXPECT_EQ(take(), Events({"every"}));
    EXPECT_FALSE(rest.isPending());
    clock.advanceTime(0.1);
    EXPECT_EQ(take(), Events({"new"}));
}

TEST_F(Clocks, WhoGoesLeavesTheClock)
{
    Ref<Mover> disposed = make<Mover>(events, "disposed");
    Ref<Mover> watcher = make<Mover>(events, "watcher");
    auto view = std::make_unique<FrameClock>();
    view->after(0, note("gone with its clock"));
    clock.add(*watcher);
    clock.add(*disposed);
    clock.add(*view);
    watcher->then = [&] {
        disposed = nullptr;
        view = nullptr;
    };
    clock.advanceTime(0.1);
    EXPECT_EQ(take(), Events({"watcher"}));
    freeReleasedObjects();
    watcher->then = [&] { scope.clear(); };
    Call call = clock.after(0, note("its scope was cleared"));
    clock.advanceTime(0.1);
    EXPECT_EQ(take(), Events({"watcher"}));
    EXPECT_FALSE(call.isPending());
    EXPECT_FALSE(clock.after(0, nullptr).isPending());
}

TEST_F(Clocks, AnErrorStopsNobodyElse)
{
    static int reports;
    reports = 0;
    setErrorDoor([](std::exception_ptr, std::string_view) { ++reports; });
    Ref<Mover> broken = make<Mover>(events, "broken");
    broken->then = [] { throw std::runtime_error("broken"); };
    clock.every(1, scope.bind([] { throw std::runtime_error("broken"); }));
    clock.add(*broken);
    clock.every(1, note("fine"));
    clock.advanceTime(1);
    clock.advanceTime(0.5);
    setErrorDoor(nullptr);
    EXPECT_EQ(take(), Events({"broken", "fine", "broken"}));
    EXPECT_EQ(reports, 3);
}
