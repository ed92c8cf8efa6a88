#include "device/LifeCycle.h"
#include "device/StartOptions.h"
#include "support/TestDevice.h"

using namespace device;

namespace {

using Told = std::vector<std::string>;

class LifeTest : public TestDevice {
protected:
    void SetUp() override
    {
        auto tell = [this](std::string what) { return scope.bind([this, what] { told.push_back(what); }); };
        life.deactivated.add(tell("deactivated"));
        life.activated.add(tell("activated"));
        life.closing.add(tell("closing"));
    }
    LifeCycle& life = get<LifeCycle>();
    Scope scope;
    Told told;
};

}

TEST_F(LifeTest, AnswersThatWaitedComeBeforeTheTimers)
{
    kernel.frames(1);
    kernel.timers.after(1000, scope.bind([&] { told.push_back("timer"); }));
    life.activate();
    life.deactivate();
    life.deactivate();
    life.whenActive(scope.bind([&] { told.push_back("answer"); }));
    kernel.seconds(300);
    EXPECT_EQ(told, Told({"deactivated"}));
    double elapsed = -1;
    kernel.loop.on(MainLoop::Advance, scope.bind([&](const Frame& frame) { elapsed = frame.elapsed; }));
    life.activate();
    kernel.frames(1);
    EXPECT_EQ(told, Told({"deactivated", "activated", "answer", "timer"}));
    EXPECT_EQ(elapsed, 0);
}

TEST_F(LifeTest, InvocationsWaitForTheirFirstListener)
{
    life.invoke({"openUrl", {"vesperoll://x?sig=1"}});
    life.invoke({"notification", {"Free spins!"}});
    kernel.frames(2);
    life.invoked.add(scope.bind(
        [&](const Invocation& one) { told.push_back(one.reason + (one.arguments.empty() ? "" : " " + one.arguments[0])); }));
    kernel.frames(2);
    EXPECT_EQ(told, Told({"standard", "openUrl vesperoll://x?sig=1", "notification Free spins!"}));
    EXPECT_EQ(life.launch().reason, "standard");
}

TEST_F(LifeTest, ClosingLetsOutWhatIsOnItsWay)
{
    int asked = 0;
    life.finishing.add(scope.bind([&](bool& isBusy) { isBusy = ++asked < 3; }));
    life.close();
    EXPECT_EQ(told, Told({"deactivated", "closing"}));
    EXPECT_EQ(kernel.loop.run(), 0);
    EXPECT_EQ(asked, 3);
}

TEST(StartOptions, TheCommandLineIsRead)
{
    auto read = [](std::vector<const char*> arguments) { return StartOptions::read(arguments); };
    StartOptions options = read({"--sandbox", "8080", "--screen", "1136x640@326", "--no-panels", "vesperoll:feed"});
    EXPECT_EQ(options.sandbox, 8080);
    EXPECT_EQ(options.screen.dpi, 326);
    EXPECT_FALSE(options.panels);
    EXPECT_EQ(options.invocation.reason, "openUrl");
    EXPECT_EQ(read({"--notification", "Hi"}).invocation.arguments, Told({"Hi"}));
    EXPECT_EQ(read({}).invocation.reason, "standard");
    for (std::vector<const char*> bad :
        {std::vector{"--sandbox"}, {"--sandbox", "80x"}, {"--sandbox", "70000"}, {"--screen", "1136x640"}, {"--offscren"}})
        EXPECT_THROW(read(bad), std::invalid_argument) << bad[0];
}
