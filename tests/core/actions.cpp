#include "core/ConsoleModel.h"
#include "core/IStatsController.h"
#include "core/ProcessManager.h"
#include "core/Serialization.h"
#include "data/Json.h"
#include "games/ActionCommands.h"
#include "games/BaseGameModel.h"
#include "reflect/Describe.h"
#include "support/game/CoreKernel.h"

namespace dataModel::action {

struct TestDeal : ActionData {
    std::string card;
    std::string action() const override { return "TestDeal"; }
    std::string params() const override { return "C:" + card; }
    static void describe(Describe<TestDeal>& c)
    {
        c.base<ActionData>();
        c.field<&TestDeal::card>();
    }
};

}

namespace {

using dataModel::action::ActionData;
using dataModel::action::TestDeal;
using model::ActionModel;

std::vector<std::string> played;

class TestDealCommand : public command::action::ActionCommand<TestDeal> {
    void play(const TestDeal& deal) override
    {
        played.push_back(deal.card);
        if (deal.card == "torn")
            throw std::runtime_error("a torn card");
        later(1, [this] { currentActionDone(); });
    }
};

class Stats : public Object, public service::IStatsController {
public:
    void event(const service::Counter& counter, uint32_t, double) override { events.push_back(counter.label); }
    std::vector<std::string> events;
};

class Room : public model::BaseGameModel { };

class TableKernel : public CoreKernel {
public:
    TableKernel()
    {
        classes.add<TestDeal>();
        commands.map<signals::ActionCommandSignal, TestDealCommand>("TestDeal");
        injector.bind<service::IStatsController, Stats>();
        injector.singleton<BaseSignal>("ProcessGameSocialEventsSignal");
        injector.singleton<Room>();
    }
};

class Actions : public testing::Test {
protected:
    Actions() { played.clear(); }

    static Ref<TestDeal> deal(std::string card, double time, int revision)
    {
        auto action = make<TestDeal>();
        action->card = std::move(card);
        action->timestamp = {time};
        action->revision = revision;
        return action;
    }
    // Runs the queue as a game table does in each frame.
    void play(int frames)
    {
        for (int i = 0; i < frames; ++i) {
            next.dispatch();
            kernel.frames(1);
        }
    }

    TableKernel kernel;
    BaseSignal& next = kernel.injector.get<BaseSignal>("ProcessNextActionSignal");
    ActionModel& actions = kernel.injector.get<ActionModel>();
    model::ConsoleModel& console = model::ConsoleModel::instance();
};

}

TEST_F(Actions, ArePlayedOneByOneInTheirOrder)
{
    auto game = util::Serialization().fromObject<dataModel::BaseGameData>(json::read(R"({"id": 5, "actions": [
        {"type": "com.house.TestDeal", "revision": 9, "timestamp": 2000, "card": "third"},
        {"type": "com.house.TestDeal", "revision": 8, "timestamp": 2000, "card": "second"},
        {"type": "com.house.Unheard", "revision": 8, "timestamp": 1},
        {"type": "com.house.TestDeal", "revision": 10, "timestamp": 1000, "card": "first"},
        {"type": "com.house.TestDeal", "revision": 7, "timestamp": 1000, "card": "known"}]})"));
    actions.queueActions(game->actions, 3, 7);
    actions.queueAction(nullptr, 3);
    EXPECT_EQ(actions.actionQueue.size(), 3);

    play(30);
    EXPECT_EQ(played, std::vector<std::string>{"first"});
    EXPECT_EQ(actions.currentAction()->requestNumber, 3);
    // The other actions are older than the one played: each is skipped within a frame.
    play(40);
    EXPECT_EQ(played.size(), 1);
    EXPECT_FALSE(actions.hasNextAction() || actions.currentAction());

    actions.clearActionQueue();
    actions.queueActions(game->actions, 4, 7);
    actions.getNextAction();
    play(200);
    EXPECT_EQ(played, (std::vector<std::string>{"first", "second", "third"}));
}

TEST_F(Actions, WithoutACommandRunTheBaseCommand)
{
    auto unnamed = make<ActionData>();
    EXPECT_EQ(unnamed->action(), "ActionData r0 ");
    actions.queueAction(unnamed, 1);
    actions.queueAction(deal("torn", 5, 1), 1);
    actions.queueAction(deal("good", 6, 2), 1);
    play(1);
    EXPECT_FALSE(actions.currentAction());
    play(1); // the command fails, and the queue continues
    EXPECT_NE(console.consoleHistory().back().text.find("Failed to properly process 'TestDeal' a torn card"), std::string::npos);
    play(1);
    EXPECT_EQ(actions.currentAction()->text(), "TestDeal(c:good)");
}

TEST_F(Actions, EndOnlyThemselves)
{
    actions.queueAction(deal("old", 1, 1), 1);
    play(30);
    actions.clearActionQueue();
    actions.queueAction(deal("new", 1, 1), 1);
    play(35); // meanwhile the animation of the old card ends
    EXPECT_EQ(actions.currentAction()->text(), "TestDeal(c:new)");
    // A service can run a command outside of the queue.
    kernel.injector.get<signals::ActionCommandSignal>("TestDeal").dispatch(*deal("aside", 1, 1));
    play(30);
    EXPECT_FALSE(actions.currentAction());
    EXPECT_EQ(played.size(), 3);
}

TEST_F(Actions, AreReportedWhenTheyPileUp)
{
    const Stats& stats = kernel.injector.get<Stats>();
    for (int i = 1; i <= 31; ++i) {
        if (i == 31)
            play(1);
        actions.queueAction(deal(std::to_string(i), i, i), i);
    }
    actions.queueAction(deal("31", 31, 31), 31);
    EXPECT_EQ(stats.events.size(), 3);
    EXPECT_NE(
        console.consoleHistory().back().text.find("WARNING: Action Queue Length Exceeded 30 | 31 | First is: TestDeal req31 "
                                                  "| Still processing: TestDeal req1"),
        std::string::npos)
        << console.consoleHistory().back().text;
}

TEST_F(Actions, BelongToARoomThatIsReset)
{
    Room& room = kernel.injector.get<Room>();
    const double now = kernel.epochMilliseconds();
    processes::ProcessManager::instance().setServerTime({now - 10000});
    room.resetGame();
    EXPECT_EQ(room.lastSocialEventTime, Date{now - 10000});

    std::vector<std::string> heard;
    int events = 0;
    Scope scope;
    room.onStateChange.add(scope.bind([&](const std::string& state) { heard.push_back(state); }));
    kernel.injector.get<BaseSignal>("ProcessGameSocialEventsSignal").add(scope.bind([&] { ++events; }));
    auto event = [&](double time) {
        auto made = make<dataModel::event::socialEvents::SocialEvent>();
        made->time = {time};
        return made;
    };
    room.processSocialEvents({event(now - 10000)});
    EXPECT_EQ(events, 0);
    room.enableSignals = false;
    room.processSocialEvents({event(now - 9999), nullptr, event(now)});
    room.setState("BET");
    room.enableSignals = true;
    room.processSocialEvents({});
    room.setState("BET");
    room.setState("IDLE");
    EXPECT_EQ(events, 1);
    EXPECT_EQ(room.getNextSocialEvent()->time, Date{now - 9999});

    std::string log;
    room.onLogChange.add(scope.bind([&](const std::string& whole) { log = whole; }));
    for (int i = 1; i <= 1000; ++i)
        room.addGameLog(std::to_string(i));
    EXPECT_TRUE(log.starts_with("2\n3\n") && log.ends_with("\n1000\n"));

    actions.queueAction(deal("any", 1, 1), 1);
    play(1);
    actions.baseActionCommandId = ActionModel::DEFAULT_TABLE_ACTION_ID;
    actions.onDoneCurrentActionSignal.add(scope.bind([] {}));
    room.resetGame();
    EXPECT_EQ(heard, (std::vector<std::string>{"IDLE", ""}));
    EXPECT_FALSE(room.hasNextSocialEvent() || actions.currentAction() || actions.onDoneCurrentActionSignal.hasListeners());
    EXPECT_EQ(actions.baseActionCommandId, ActionModel::DEFAULT_ACTION_ID);
    EXPECT_NE(console.consoleHistory().back().text.find("Model state from 'IDLE' to 'null'"), std::string::npos);
}
