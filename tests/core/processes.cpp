#include "core/ElapsedTimer.h"
#include "core/FunctionSequencer.h"
#include "core/ProcessManager.h"
#include "support/game/CoreKernel.h"
#include "time/Tween.h"

namespace {

class Panel : public Scoped {
public:
    explicit Panel(Ref<processes::MiniProcessManager> manager)
        : manager(std::move(manager))
    {
    }
    FrameClock& clock() override { return manager->clock(); }
    void waitFor(double seconds)
    {
        manager->addNamed("wait", later(seconds, [this] { ++calls; }));
    }

    const Ref<processes::MiniProcessManager> manager;
    int calls = 0;
};

class Processes : public testing::Test {
protected:
    CoreKernel kernel;
    processes::ProcessManager& root = processes::ProcessManager::instance();
};

}

TEST_F(Processes, RestAndEndWithTheirManager)
{
    auto panel = make<Panel>(root.createMiniProcessManager("Panel"));
    panel->waitFor(3);
    kernel.seconds(1);
    panel->manager->pause();
    kernel.seconds(5);
    EXPECT_EQ(panel->calls, 0);
    panel->manager->resume();
    kernel.seconds(1.9);
    EXPECT_EQ(panel->calls, 0);
    kernel.seconds(0.2);
    EXPECT_EQ(panel->calls, 1);

    // Another manager with the same id ends the first one.
    panel->waitFor(1);
    auto next = make<Panel>(root.createMiniProcessManager("Panel"));
    next->waitFor(1);
    EXPECT_EQ(root.getMiniProcessManager("Panel"), next->manager.get());
    kernel.seconds(2);
    EXPECT_EQ(panel->calls, 1);
    EXPECT_EQ(next->calls, 1);

    next->waitFor(1);
    root.purge();
    kernel.seconds(2);
    EXPECT_EQ(next->calls, 1);
    next = panel = nullptr;
    EXPECT_FALSE(root.getMiniProcessManager("Panel"));
}

TEST_F(Processes, AreFoundByTheirNames)
{
    auto panel = make<Panel>(root.createMiniProcessManager("Panel"));
    auto& manager = *panel->manager;
    panel->waitFor(1);
    panel->waitFor(2);
    EXPECT_EQ(manager.profile(), "wait\nwait\n");
    manager.removeByName("wait"); // removes only the first one with this name
    manager.removeByName("");
    kernel.seconds(1.5);
    EXPECT_EQ(panel->calls, 0);
    kernel.seconds(1);
    EXPECT_EQ(panel->calls, 1);
    EXPECT_EQ(manager.profile(), "");
}

TEST_F(Processes, ReportTweensThatShareAnId)
{
    root.tweens.add("fade", Tween::number(0, 1, 1, {}));
    root.tweens.add("fade", Tween::number(0, 1, 1, {}));
    EXPECT_EQ(kernel.takeReported(), std::vector<std::string>{"Tween name already exists."});
    EXPECT_TRUE(root.tweens.has("fade"));
}

TEST_F(Processes, KnowTheServersTime)
{
    const double now = kernel.epochMilliseconds();
    root.setServerTime({now - 5000});
    EXPECT_EQ(root.clientToServerTime(now), now - 5000);
    EXPECT_EQ(root.serverToClientTime(now - 5000), now);
    kernel.step(2);
    root.setServerTime({}); // not a valid time
    EXPECT_EQ(root.serverNow(), Date{now - 3000});
    root.hearServerTime({now - 15'000}); // by an answer that has waited while the player was away
    EXPECT_EQ(root.serverNow(), Date{now - 3000});
    root.hearServerTime({now - 4000});
    EXPECT_EQ(root.serverNow(), Date{now - 4000});
    for (const double time : {now - 90'000, now - 90'000, now - 89'000}) // the player has set their clock
        root.hearServerTime({time});
    EXPECT_EQ(root.serverNow(), Date{now - 89'000});
}

TEST_F(Processes, MeasureWholeSeconds)
{
    processes::ElapsedTimer& timer = *make<processes::ElapsedTimer>();
    kernel.step(1.6);
    EXPECT_EQ(timer.elapsedSeconds(), 1);
    kernel.step(1.6);
    EXPECT_EQ(timer.elapsedSeconds(), 2);
    timer.stop();
    kernel.step(10);
    EXPECT_EQ(timer.elapsedSeconds(), 2);
}

TEST_F(Processes, ShareTheFramesOfTheStartUp)
{
    auto sequencer = make<processes::FunctionSequencer>();
    Scope scope;
    int done = 0;
    for (int i = 0; i < 3; ++i) {
        sequencer->addFunction(scope.bind([&] {
            kernel.step(0.06);
            if (++done == 2)
                throw std::runtime_error("a step failed");
        }));
    }
    EXPECT_THROW(sequencer->start(), std::runtime_error);
    EXPECT_EQ(done, 2);
    EXPECT_EQ(kernel.loop.frameRate, 10);
    kernel.frames(1);
    EXPECT_EQ(done, 3);
    EXPECT_EQ(kernel.loop.frameRate, 10);
    kernel.frames(1);
    EXPECT_EQ(kernel.loop.frameRate, 60);
}
