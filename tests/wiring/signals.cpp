#include "support/TestKernel.h"
#include "wiring/Scoped.h"
#include "wiring/Signal.h"
#include <gtest/gtest.h>

namespace signals {

// Delivers only every third dispatch.
class ThirdSignal : public BaseSignal {
    void deliver(const Arguments& values) override
    {
        if (++count % 3 == 0)
            BaseSignal::deliver(values);
    }
    int count = 0;
};

namespace command {
class BetSignal : public Signal<double> { };
}

}

namespace {

using Events = std::vector<std::string>;

Events events;

Events take()
{
    return std::exchange(events, {});
}

auto note(std::string event)
{
    return [event] { events.push_back(event); };
}

class Player : public Object {
public:
    int level = 5;
};
class SlotsPlayer : public Player { };

class Listening : public Scoped {
public:
    using Scoped::ignore;
    using Scoped::listen;
    using Scoped::listenOnce;
    using Scoped::scope;

    void hear(const std::string& text) { events.push_back("heard " + text); }
    void refresh() { events.push_back("refreshed"); }
};

class Signals : public testing::Test {
protected:
    Signals() { events.clear(); }

    TestKernel kernel;
    Ref<Listening> owner = make<Listening>();
    Ref<Listening> other = make<Listening>();
};

}

TEST_F(Signals, ListenersComeAndGoDuringADispatch)
{
    auto signal = std::make_unique<Signal<int>>();
    Connection last;
    owner->listen(*signal, [&](int round) {
        events.push_back("first " + std::to_string(round));
        if (round == 1) {
            last.disconnect();
            other = nullptr;
            owner->listen(*signal, note("added"));
            signal->dispatch(2);
        } else if (round == 3) {
            owner->ignore(*signal);
            owner->listen(*signal, note("after ignoring"));
        } else if (round == 4) {
            signal = nullptr;
        }
    });
    owner->listenOnce(*signal, [&](int round) {
        events.push_back("once " + std::to_string(round));
        signal->dispatch(round + 10);
    });
    other->listen(*signal, note("other"));
    last = owner->listen(*signal, note("last"));

    signal->dispatch(1);
    EXPECT_EQ(take(), Events({"first 1", "first 2", "once 2", "first 12", "added", "added"}))
        << "a removal counts at once, an addition from the next dispatch, also from one inside";
    signal->dispatch(3);
    EXPECT_EQ(take(), Events({"first 3"}));
    signal->dispatch(3);
    EXPECT_EQ(take(), Events({"after ignoring"}));

    signal->removeAll();
    owner->listen(*signal, [&] { signal = nullptr; });
    Connection rest = owner->listen(*signal, note("of a signal that is gone"));
    signal->dispatch(4);
    EXPECT_EQ(take(), Events());
    EXPECT_FALSE(rest.isConnected());
}

TEST_F(Signals, TheSameMemberFunctionListensOnce)
{
    BaseSignal signal;
    Connection first = owner->listen(signal, &Listening::refresh);
    Connection again = owner->listen(signal, &Listening::refresh);
    owner->listen(signal, &Listening::hear);
    other->listen(signal, &Listening::refresh);
    EXPECT_THROW(owner->listenOnce(signal, &Listening::refresh), SignalError);
    signal.dispatch("it");
    EXPECT_EQ(take(), Events({"refreshed", "heard it", "refreshed"}));
    again.disconnect();
    EXPECT_FALSE(first.isConnected());
    owner->listenOnce(signal, &Listening::refresh);
    owner->listenOnce(signal, &Listening::refresh);
    signal.dispatch("it");
    EXPECT_EQ(take(), Events({"heard it", "refreshed", "refreshed"}));
    owner->ignore(signal);
    EXPECT_TRUE(signal.hasListeners());
    other->dispose();
    EXPECT_FALSE(signal.hasListeners());
    EXPECT_FALSE(other->listen(signal, &Listening::refresh).isConnected()) << "its owner has ended";
}

TEST_F(Signals, AnErrorLeavesTheDispatch)
{
    Signal<> signal;
    owner->listen(signal, note("before"));
    owner->listenOnce(signal, [] { throw std::runtime_error("broken"); });
    owner->listen(signal, note("behind"));
    EXPECT_THROW(signal.dispatch(), std::runtime_error);
    EXPECT_EQ(take(), Events({"before"}));
    signal.dispatch();
    EXPECT_EQ(take(), Events({"before", "behind"}));
}

TEST_F(Signals, WhatWaitsIsSentInTheNextFrame)
{
    auto gone = std::make_unique<Signal<>>();
    Signal<const std::string&, const Player&> signal;
    BaseSignal plain;
    signals::ThirdSignal third;
    std::string text = "one";
    Ref<Player> player = make<SlotsPlayer>();
    Weak<Player> watched = player;
    auto hear
        = [](const std::string& text, const Player& player) { events.push_back(text + " " + std::to_string(player.level)); };
    Connection early = owner->listen(signal, note("left before"));
    owner->listen(*gone, note("gone"));
    owner->listen(third, [](int number) { events.push_back("third " + std::to_string(number)); });

    signal.dispatchAsync(text, *player);
    plain.dispatchAsync(text.c_str(), player.get());
    text = "two";
    signal.dispatchAsync(text, *player);
    gone->dispatchAsync();
    for (int i = 1; i <= 4; ++i)
        third.dispatchAsync(i);
    player = nullptr;
    gone = nullptr;
    early.disconnect();
    owner->listen(signal, hear);
    owner->listen(plain, hear);
    EXPECT_EQ(take(), Events());
    EXPECT_TRUE(watched) << "held until it is sent";
    kernel.frames(1);
    EXPECT_EQ(take(), Events({"one 5", "one 5", "two 5", "third 3"}));
    EXPECT_FALSE(watched);
    kernel.frames(1);
    EXPECT_EQ(take(), Events());
}

TEST_F(Signals, NamesComeFromTheClassUnlessGiven)
{
    EXPECT_EQ(BaseSignal().name(), "BaseSignal");
    EXPECT_EQ(signals::ThirdSignal().name(), "signals::ThirdSignal");
    signals::command::BetSignal bet;
    EXPECT_EQ(bet.name(), "signals.command::BetSignal");
    bet.setName("");
    EXPECT_EQ(bet.name(), "");
    EXPECT_EQ(BaseSignal("LoginSuccessSignal").name(), "LoginSuccessSignal");
}

// The arguments that a listener of an untyped signal gets for the values sent.
TEST_F(Signals, PlainSignalsConvert)
{
    auto got = [this]<class P>(std::type_identity<P>, auto&&... sent) {
        BaseSignal signal;
        std::optional<std::remove_cvref_t<P>> result;
        owner->listen(signal, [&](P value) { result = value; });
        signal.dispatch(sent...);
        return *result;
    };
    constexpr std::type_identity<int> whole;
    constexpr std::type_identity<double> real;
    constexpr std::type_identity<int64_t> money;
    constexpr std::type_identity<bool> flag;
    constexpr std::type_identity<const std::string&> text;
    constexpr std::type_identity<std::string_view> view;
    constexpr std::type_identity<const Value&> value;
    constexpr std::type_identity<Ref<Player>> player;
    constexpr std::type_identity<SlotsPlayer*> slotsPlayer;
    const Ref<SlotsPlayer> slots = make<SlotsPlayer>();
    const Ref<Player> plain = make<Player>();
    const Ref<const Player> readOnly = plain;

    EXPECT_EQ(got(whole, -7.9), -7);
    EXPECT_EQ(got(whole, 4294967297.0), 1);
    EXPECT_EQ(got(whole, Value(3.5)), 3);
    EXPECT_EQ(got(whole, true), 1);
    EXPECT_EQ(got(real, 7), 7);
    EXPECT_EQ(got(money, 1e30), std::numeric_limits<int64_t>::max());
    const int64_t chips = 9007199254740993;
    EXPECT_EQ(got(money, chips), chips);
    EXPECT_EQ(got(flag, 2), true);
    EXPECT_EQ(got(text, "a literal"), "a literal");
    EXPECT_EQ(got(text, Value("a text that is too long to lie inside")), "a text that is too long to lie inside");
    EXPECT_EQ(got(view, std::string("text")), "text");
    EXPECT_EQ(got(value, 5), Value(5));
    EXPECT_EQ(got(value, slots), Value(slots));
    EXPECT_EQ(got(player, *slots), slots);
    EXPECT_EQ(got(player, Weak<SlotsPlayer>(slots)), slots);
    EXPECT_EQ(got(slotsPlayer, Ref<Player>(slots)), slots.get());
    EXPECT_EQ(got(std::type_identity<std::vector<int>>(), std::vector<int>({1, 2})), std::vector<int>({1, 2}));

    EXPECT_EQ(got(whole), 0);
    EXPECT_EQ(got(text), "");
    EXPECT_EQ(got(value).kind(), Value::Kind::Undefined);
    EXPECT_EQ(got(player, nullptr), nullptr);
    EXPECT_EQ(got(text, Value(nullptr), 5, "more than it takes"), "");

    EXPECT_THROW(got(whole, "7"), SignalError);
    EXPECT_THROW(got(text, 7), SignalError);
    EXPECT_THROW(got(text, slots), SignalError);
    EXPECT_THROW(got(slotsPlayer, plain), SignalError);
    EXPECT_THROW(got(player, readOnly), SignalError);
    EXPECT_THROW(got(whole, std::vector<int>()), SignalError);
    BaseSignal signal;
    owner->listen(signal, [](Player&) {});
    EXPECT_THROW(signal.dispatch(), SignalError) << "a reference cannot be none";
}

TEST_F(Signals, TypedSignalsAreSafeThroughTheirBase)
{
    Signal<int, const std::string&> typed;
    BaseSignal& plain = typed;
    auto hear = [](int number, const std::string& text) { events.push_back(std::to_string(number) + text); };
    owner->listen(typed, hear);
    owner->listen(plain, hear);
    owner->listen(typed, [](const Arguments& values) { events.push_back(std::to_string(values.size()) + " values"); });
    typed.dispatch(1, "a");
    plain.dispatch(2.5, "b", 9);
    EXPECT_EQ(take(), Events({"1a", "1a", "2 values", "2b", "2b", "2 values"}));
    EXPECT_THROW(plain.dispatch("2"), SignalError);

    Signal<Player&> players;
    EXPECT_THROW(static_cast<BaseSignal&>(players).dispatch(5), SignalError);
}
