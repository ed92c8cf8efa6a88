#include "support/TestKernel.h"
#include <gtest/gtest.h>
#include <thread>

namespace {

using Events = std::vector<std::string>;

class Frames : public testing::Test {
protected:
    Frames()
    {
        const std::pair<MainLoop::Step, std::string> steps[] = {{MainLoop::Input, "input"}, {MainLoop::Results, "results"},
            {MainLoop::Timers, "timers"}, {MainLoop::Advance, "advance"}, {MainLoop::Clocks, "clocks"},
            {MainLoop::Validate, "validate"}, {MainLoop::Draw, "draw"}};
        for (const auto& [step, name] : steps) {
            kernel.loop.on(step, scope.bind([this, name = name] {
                events.push_back(name);
                if (then.contains(name))
                    std::exchange(then[name], [] {})();
            }));
        }
    }

    auto note(std::string event)
    {
        return scope.bind([this, event] { events.push_back(event); });
    }
    Events frame(double elapsed = 0.1)
    {
        kernel.frames(1, elapsed);
        return std::exchange(events, {});
    }

    TestKernel kernel;
    Scope scope;
    Events events;
    std::map<std::string, std::function<void()>> then; // what a step does when it runs next
};

}

// The frame and the step in which a call runs, for requests from each step.
TEST_F(Frames, WhatIsAskedForRunsInItsPlace)
{
    auto ask = [this](std::string from) {
        kernel.loop.post([this, from] { events.push_back("posted in " + from); });
        kernel.loop.work([] { return 7; },
            scope.bind([this, from](int seven) { events.push_back("job " + std::to_string(seven) + " of " + from); }));
        kernel.timers.after(0, note("timer of " + from));
        kernel.clock.after(0, note("call of " + from));
    };
    const std::map<std::string, std::pair<Events, Events>> cases = {
        {"input",
            {{"input", "posted in input", "job 7 of input", "results", "timer of input", "timers", "advance", "call of input",
                 "clocks", "validate", "draw"},
                {"input", "results", "timers", "advance", "clocks", "validate", "draw"}}},
        {"results",
            {{"input", "results", "timer of results", "timers", "advance", "call of results", "clocks", "validate", "draw"},
                {"input", "posted in results", "job 7 of results", "results", "timers", "advance", "clocks", "validate",
                    "draw"}}},
        {"timers",
            {{"input", "results", "timers", "advance", "call of timers", "clocks", "validate", "draw"},
                {"input", "posted in timers", "job 7 of timers", "results", "timer of timers", "timers", "advance", "clocks",
                    "validate", "draw"}}},
        {"draw",
            {{"input", "results", "timers", "advance", "clocks", "validate", "draw"},
                {"input", "posted in draw", "job 7 of draw", "results", "timer of draw", "timers", "advance", "call of draw",
                    "clocks", "validate", "draw"}}},
    };
    for (const auto& [step, expected] : cases) {
        then[step] = [&, step = step] { ask(step); };
        EXPECT_EQ(frame(), expected.first) << step;
        EXPECT_EQ(frame(), expected.second) << "the frame after " << step;
    }
}

TEST_F(Frames, ErrorsAreReportedAndTheFrameGoesOn)
{
    auto fail = [](const char* where) { return [where] { throw std::runtime_error(where); }; };
    then["input"] = fail("input");
    kernel.loop.post(fail("posted"));
    kernel.loop.work(fail("job"), note("no answer"));
    kernel.timers.after(0, scope.bind(fail("timer")));
    kernel.clock.after(0, scope.bind(fail("call")));
    EXPECT_EQ(frame(), Events({"input", "results", "timers", "advance", "clocks", "validate", "draw"}));
    EXPECT_EQ(kernel.takeReported(), Events({"input", "posted", "job", "timer", "call"}));
}

TEST_F(Frames, TimersRunInOrderOfTheirTimes)
{
    kernel.timers.after(40, note("40"));
    kernel.timers.after(20, note("20"));
    kernel.timers.after(40, note("40 again"));
    Call cancelled = kernel.timers.after(90, note("cancelled"));
    kernel.timers.after(60, scope.bind([this, cancelled]() mutable {
        cancelled.cancel();
        kernel.timers.after(-5, note("next frame"));
    }));
    Call every = kernel.timers.every(150, note("every"));
    EXPECT_EQ(frame(), Events({"input", "results", "20", "40", "40 again", "timers", "advance", "clocks", "validate", "draw"}));
    EXPECT_EQ(frame()[2], "next frame");
    EXPECT_EQ(frame()[2], "every");
    EXPECT_EQ(frame(60)[2], "every");
    EXPECT_EQ(frame()[2], "timers") << "what was missed isn't made up for";
}

TEST_F(Frames, ElapsedTimeLeavesOutHitchesAndRests)
{
    std::vector<double> elapsed;
    kernel.loop.on(MainLoop::Input, scope.bind([&](const Frame& frame) { elapsed.push_back(frame.elapsed); }));
    kernel.timers.after(5000, note("timer"));
    frame(0.1);
    frame(2);
    then["input"] = [this] { kernel.loop.isResting = true; };
    kernel.loop.post([this] { events.push_back("answer"); });
    EXPECT_EQ(frame(), Events({"input", "answer", "results"})) << "resting begins at once";
    EXPECT_EQ(frame(60), Events({"input", "results"}));
    kernel.loop.post([this] { events.push_back("answer"); });
    then["input"] = [this] { kernel.loop.isResting = false; };
    EXPECT_EQ(frame(0.2), Events({"input", "answer", "results", "timer", "timers", "advance", "clocks", "validate", "draw"}));
    frame(0.2);
    ASSERT_EQ(elapsed.size(), 6u);
    EXPECT_NEAR(elapsed[0], 0.1, 1e-9);
    EXPECT_EQ(elapsed[1], 0.25);
    EXPECT_EQ(elapsed[4], 0) << "the first frame after the return";
    EXPECT_NEAR(elapsed[5], 0.2, 1e-9);
}

TEST_F(Frames, DrawingPausesWhileSomebodyAsksForIt)
{
    std::optional<DrawingPause> first = kernel.loop.pauseDrawing(), second = kernel.loop.pauseDrawing();
    first.reset();
    EXPECT_EQ(frame().back(), "validate");
    second.reset();
    EXPECT_EQ(frame().back(), "draw");
}

// With real threads and a real clock.
TEST(Loop, RunsJobsElsewhereAndKeepsItsRate)
{
    SystemTime time;
    Scope scope;
    constexpr int jobs = 100;
    int sum = 0, answers = 0, lost = 0;
    double start = 0;
    std::atomic<int> finished = 0;
    const auto home = std::this_thread::get_id();
    {
        Scope gone;
        MainLoop loop(time);
        loop.frameRate = 100;
        for (int i = 0; i < jobs; ++i) {
            loop.work([i, home] { return std::this_thread::get_id() == home ? -1000 : i; }, scope.bind([&](int result) {
                sum += result;
                ++answers;
            }));
        }
        loop.work([&] { ++finished; }, gone.bind([&] { ++lost; }));
        gone.clear();
        int frames = 0;
        loop.on(MainLoop::Draw, scope.bind([&](const Frame& frame) {
            if (++frames == 1)
                start = frame.now;
            if (frames > 20 && answers == jobs)
                loop.quit(3);
        }));
        EXPECT_EQ(loop.run(), 3);
        EXPECT_GE(time.now() - start, 0.2) << "more than a hundred frames a second";
        loop.work([&] { ++finished; }, nullptr);
    }
    EXPECT_EQ(sum, jobs * (jobs - 1) / 2);
    EXPECT_EQ(finished, 2) << "what was asked for is done, whoever goes";
    EXPECT_EQ(lost, 0);
}
