#include "support/TestKernel.h"
#include "wiring/StateMachine.h"
#include <gtest/gtest.h>

namespace {

using Events = std::vector<std::string>;

// A part of a slot machine's states: each spin starts in "idle" and ends there.
class Machine : public testing::Test {
protected:
    Machine()
    {
        const std::vector<std::pair<std::string, std::vector<std::string>>> states = {
            {"intro", {"idle"}},
            {"idle", {"@bet_spin", "@show_paytable"}},
            {"bet_spin", {"RETURN", "show_paylines", "@show_collection_tray", "no_such_state"}},
            {"show_paylines", {"bet_spin", "show_paytable", "show_paylines", "RETURN"}},
            {"show_collection_tray", {"RETURN"}},
            {"show_paytable", {"RETURN"}},
        };
        for (const auto& [name, actions] : states) {
            Ref<State> state = make<State>(name);
            for (const std::string& action : actions)
                state->define(action);
            machine->add(state);
            auto note = [this, name = name](std::string phase) {
                return scope.bind([this, event = name + " " + phase](const Value& payload) {
                    events.push_back(payload.isNone() ? event : event + " " + payload.toText());
                });
            };
            state->tearDown.add(note("left"));
            state->entered.add(note("entered"));
            state->postEnteredCallbacks.push_back(
                scope.bind([this](State& state) { events.push_back(state.name() + " ready"); }));
            state->cancelled.add(scope.bind([this, name = name](const std::string& reason, const Value& payload) {
                events.push_back(name + " stays: " + reason + payload.toText());
            }));
        }
        machine->start("intro");
    }
    State& state(std::string_view name) { return *machine->find(name); }
    void enterIdle()
    {
        machine->perform("idle");
        events.clear();
    }
    Events perform(std::string_view action, Value payload = {})
    {
        std::string before = machine->current().name();
        changed = machine->perform(action, payload);
        return std::exchange(events, {});
    }

    TestKernel kernel;
    Scope scope;
    Events events;
    Ref<StateMachine> machine = make<StateMachine>();
    bool changed = false;
};

}

TEST_F(Machine, ASpinEndsWhereItBegan)
{
    EXPECT_TRUE(events.empty()) << "the first state is not entered";
    EXPECT_EQ(perform("idle"), Events({"intro left", "idle entered", "idle ready"}));
    EXPECT_TRUE(state("idle").defines("bet_spin"));
    EXPECT_EQ(perform("bet_spin", 5), Events({"idle left 5", "bet_spin entered 5", "bet_spin ready"}));
    EXPECT_EQ(perform("show_paylines"), Events({"bet_spin left", "show_paylines entered", "show_paylines ready"}));
    EXPECT_EQ(perform("show_paylines"), Events({"show_paylines left", "show_paylines entered", "show_paylines ready"}));
    perform("bet_spin");
    EXPECT_EQ(perform("RETURN"), Events({"bet_spin left", "idle entered", "idle ready"}));
    for (const char* unknown : {"RETURN", "show_paylines", "@bet_spin"}) {
        EXPECT_EQ(perform(unknown), Events()) << unknown;
        EXPECT_FALSE(changed);
    }
    perform("bet_spin");
    EXPECT_EQ(perform("no_such_state"), Events());
    EXPECT_EQ(machine->current().name(), "bet_spin");
    machine->start("show_paytable");
    EXPECT_EQ(perform("RETURN"), Events()) << "nowhere to return to";
}

TEST_F(Machine, AGuardRefusesBeforeAnythingIsTornDown)
{
    enterIdle();
    state("bet_spin").enteringGuard.add(scope.bind([this](const Value& chips) {
        EXPECT_FALSE(machine->perform("show_paytable")) << "nothing else begins inside a guard";
        if (chips.toNumber() < 10)
            machine->cancel("not_enough_chips", "!");
    }));
    EXPECT_EQ(perform("bet_spin", 5), Events({"idle stays: not_enough_chips!"}));
    EXPECT_FALSE(changed);
    EXPECT_EQ(perform("RETURN"), Events()) << "nothing was pushed";
    EXPECT_EQ(perform("bet_spin", 10), Events({"idle left 10", "bet_spin entered 10", "bet_spin ready"}));
    perform("RETURN");

    state("idle").exitingGuard.add(scope.bind([this] { machine->cancel("stay"); }));
    bool isAsked = false;
    state("show_paytable").enteringGuard.add(scope.bind([&] { isAsked = true; }));
    perform("show_paytable");
    EXPECT_FALSE(isAsked) << "after a cancel no further phase runs";
    machine->cancel("outside a guard");
    EXPECT_EQ(machine->current().name(), "idle");
}

TEST_F(Machine, AChangeInsideAPhaseRunsAtOnce)
{
    enterIdle();
    perform("bet_spin");
    // The tray is empty, so it returns while its state is still being entered.
    state("show_collection_tray").entered.add(scope.bind([this] { EXPECT_TRUE(machine->perform("RETURN")); }));
    state("show_collection_tray").entered.add(scope.bind([this] { events.push_back("the tray's view"); }));
    state("show_collection_tray").tearDown.add(scope.bind([this] {
        EXPECT_FALSE(machine->perform("RETURN")) << "it is being left already";
    }));
    EXPECT_EQ(perform("show_collection_tray"),
        Events({"bet_spin left", "show_collection_tray entered", "show_collection_tray left", "bet_spin entered",
            "bet_spin ready", "the tray's view"}))
        << "everybody hears of the tray, but it is not ready any more";
    EXPECT_EQ(machine->current().name(), "bet_spin");

    // A refused spin opens the paytable instead.
    perform("RETURN");
    state("bet_spin").enteringGuard.add(scope.bind([this] { machine->cancel("no"); }));
    state("idle").cancelled.add(scope.bind([this] { machine->perform("show_paytable"); }));
    perform("bet_spin");
    EXPECT_EQ(machine->current().name(), "show_paytable");
}

TEST_F(Machine, ErrorsAndEndsLeaveNothingHalfDone)
{
    enterIdle();
    Connection broken = state("bet_spin").enteringGuard.add(scope.bind([this] {
        machine->cancel("forgotten");
        throw std::runtime_error("broken");
    }));
    EXPECT_THROW(perform("bet_spin"), std::runtime_error);
    broken.disconnect();
    EXPECT_EQ(perform("bet_spin").size(), 3u) << "the machine still works";
    perform("RETURN");

    state("idle").tearDown.add(scope.bind([this] { machine->dispose(); }));
    EXPECT_EQ(perform("bet_spin"), Events({"idle left"})) << "a machine that ends enters nothing";
    EXPECT_EQ(perform("RETURN"), Events());
}
