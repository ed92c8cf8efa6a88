#include "support/TestKernel.h"
#include <gtest/gtest.h>

namespace {

std::vector<std::string> events;

struct BetSignal : Signal<double> { };

class Bank : public Object {
public:
    void pay(std::string_view who, int amount) { events.push_back(std::string(who) + " gets " + std::to_string(amount)); }
    double stake = 0;
    Signal<bool> answered;
};

class BetCommand : public Command {
public:
    void execute(double amount)
    {
        bank->stake += amount;
        events.push_back("bet");
        listen(bank->answered, &BetCommand::answered);
    }

private:
    void answered() { events.push_back("a command heard something after its end"); }
    Inject<Bank> bank;
};

class AskCommand : public Command {
public:
    void execute()
    {
        stay();
        listen(bank->answered, &AskCommand::answered);
        events.push_back("ask");
    }

private:
    void answered(bool isGood)
    {
        events.push_back(isGood ? "good" : "bad");
        finish();
    }
    void disposing() override { events.push_back("asked"); }
    Inject<Bank> bank;
};

class ShowCommand : public Command {
public:
    void execute(const std::string& what, Ref<Bank> where)
    {
        events.push_back(what + (where ? " in the bank" : ""));
        if (what == "again")
            signal->dispatch("nested");
    }

private:
    Inject<BaseSignal> signal{"Show"};
};

class CheerCommand : public Command {
public:
    void execute() { events.push_back("cheer"); }
};

class RichGuard : public Object {
public:
    bool approve() { return bank->stake > 10; }

private:
    Inject<Bank> bank;
};
class PoliteGuard : public Object {
public:
    bool approve(std::string_view what) { return what != "rude"; }
};

class Commands : public testing::Test {
protected:
    Commands()
    {
        events.clear();
        kernel.injector.singleton<Bank>();
    }
    void expect(std::vector<std::string> expected) { EXPECT_EQ(std::exchange(events, {}), expected); }

    TestKernel kernel;
    CommandMap& commands = kernel.commands;
};

}

TEST_F(Commands, MayOnlyCallAFunction)
{
    auto& signal = commands.map<BaseSignal, CallCommand<&Bank::pay>>("Pay");
    signal.dispatch("Ann", 5);
    signal.dispatch("Ben");
    expect({"Ann gets 5", "Ben gets 0"});
}

TEST_F(Commands, RunInOrderAndOneMayStayForItsAnswer)
{
    BetSignal& bet = commands.map<BetSignal, BetCommand>();
    commands.map<BetSignal, AskCommand>();
    commands.map<BetSignal, BetCommand>();
    EXPECT_EQ(&bet, kernel.injector.find<BetSignal>());
    Bank& bank = kernel.injector.get<Bank>();

    bet.dispatch(5);
    expect({"bet", "ask"});
    EXPECT_EQ(bank.stake, 5);
    bet.dispatch(7);
    kernel.frames(1);
    expect({"bet", "ask"});
    bank.answered.dispatch(true);
    expect({"good", "asked", "good", "asked"});
    EXPECT_FALSE(bank.answered.hasListeners());

    bet.dispatch(1);
    events.clear(); // the last command is still waiting when the kernel is destroyed
}

TEST_F(Commands, OfOneShotMappingsRunOnceEvenWhenTheyDispatchAgain)
{
    BaseSignal& show = commands.mapOnce<BaseSignal, ShowCommand>("Show");
    EXPECT_EQ(show.name(), "Show");
    EXPECT_TRUE(commands.isMapped(show, commandClass<ShowCommand>()));
    show.dispatch("again", kernel.injector.get<Bank>());
    show.dispatch("late");
    expect({"again in the bank"});
    EXPECT_FALSE(commands.isMapped(show, commandClass<ShowCommand>()));
}

TEST_F(Commands, WaitForTheirGuards)
{
    BaseSignal signal;
    kernel.injector.singleton<BaseSignal>("Show");
    commands.map(signal, commandClass<ShowCommand>(), {guardClass<RichGuard>(), guardClass<PoliteGuard>()});
    commands.map(signal, commandClass<CheerCommand>(), {guardClass<RichGuard>()}, commandClass<AskCommand>());

    signal.dispatch("poor");
    expect({"ask"});
    kernel.injector.get<Bank>().stake = 11;
    kernel.injector.get<Bank>().answered.dispatch(false);
    expect({"bad", "asked"});
    signal.dispatch("rich");
    expect({"rich", "cheer"});
    signal.dispatch("rude");
    expect({"cheer"});
}

TEST_F(Commands, ThatFailLeaveNothingBehind)
{
    class BadCommand : public Command {
    public:
        void execute()
        {
            stay();
            throw std::runtime_error("bad");
        }
        void disposing() override { events.push_back("ended"); }
    };
    BaseSignal& signal = commands.map<BaseSignal, BadCommand>("Bad");
    EXPECT_THROW(signal.dispatch(), std::runtime_error);
    expect({"ended"});
}
