#include "data/Json.h"
#include "games/MasterControlProgram.h"
#include "games/SignalJSONStateDecoder.h"
#include "games/Travel.h"
#include "support/game/CoreKernel.h"
#include "support/game/Shown.h"
#include "time/Tween.h"

using namespace util::statemachine;

namespace sample {

std::string steps; // records the calls in their order

struct Spin : Command {
    void execute() { steps += "spin "; }
};
struct Refuse : Command {
    void execute() { steps += "refuse "; }
};
struct Guard : Object {
    static inline bool hasChips = true;
    bool approve() const { return hasChips; }
};

struct SpinState : ZAZState {
    using ZAZState::ZAZState;
    int symbols = 0;
    void clearLocalVars() override { symbols = 0; }
};

}

namespace {

using sample::steps;

struct Machines : CoreKernel {
    Ref<ZAZStateMachine> build(std::string_view definition)
    {
        SignalJSONStateDecoder decoder(json::read(definition), injector, commands);
        decoder.addClass<sample::Spin>();
        decoder.addClass<sample::Refuse>();
        decoder.addClass<sample::Guard>();
        decoder.addStateClass<sample::SpinState>();
        auto machine = decoder.build();
        definitionRead = decoder.getData();
        return machine;
    }
    std::string errorOf(std::string_view definition)
    {
        try {
            build(definition);
        } catch (const DataError& error) {
            return messageOf(std::make_exception_ptr(error));
        }
        return "";
    }
    Value definitionRead;
    Scope scope;
};

}

TEST(StateMachines, AreReadFromData)
{
    Machines game;
    steps.clear();
    auto machine = game.build(R"({"initial": "idle", "states": [
        {"name": "idle", "inject": "true", "transitions": [{"action": "@bet_spin"}, {"action": "go", "target": "idle"}],
         "tearDown": []},
        {"name": "bet_spin", "_type": "sample.SpinState", "transitions": [{"action": "RETURN"}],
         "entered": [{"classPath": "sample.Spin", "guardClasses": ["Guard"], "fallback": "sample::Refuse"}]}]})");
    EXPECT_EQ(machine->current().name(), "idle");
    EXPECT_EQ(game.definitionRead["states"][0]["transitions"][0]["target"], "bet_spin");
    EXPECT_EQ(&game.injector.get<State>("idle"), machine->getState("idle"));
    EXPECT_FALSE(game.injector.has<State>("bet_spin"));

    machine->perform("bet_spin");
    machine->perform("RETURN");
    sample::Guard::hasChips = false;
    machine->perform("bet_spin");
    sample::Guard::hasChips = true;
    EXPECT_EQ(steps, "spin refuse ");

    // A machine without classes for its states.
    auto poker = game.build(R"({"initial": "WAIT", "states": ["WAIT", "DEAL"], "transitions": [
        {"from": "WAIT", "to": "DEAL"}, {"to": "WAIT"}, {"from": "DEAL", "to": "DEAL", "name": "again"}]})");
    EXPECT_TRUE(poker->perform("DEAL"));
    EXPECT_TRUE(poker->perform("again"));
    EXPECT_FALSE(poker->perform("WAIT"));

    const struct {
        const char *state, *error;
    } broken[] = {
        {R"("entered": [{"classPath": "Lost", "guardClasses": ["Gone"]}])",
            "These commands need to be added to the StateDecoder: Lost,Gone"},
        {R"("enteringGuard": [{"classPath": "Spin", "guardClasses": [], "fallback": "Refuse"}])",
            "Fallback commands can not be declared for this transition phase: "},
        {R"("entered": [{"classPath": "Spin", "guardClasses": []}, {"classPath": "sample.Spin", "guardClasses": []}])",
            "A command class can be mapped once only to the same signal: "},
        {R"("_type": "states.Unknown")", "no class of states is called states.Unknown"},
        {R"("entered": [{"classPath": "Spin"}])", "a state machine's list of \"guardClasses\" is missing"},
    };
    for (const auto& [state, error] : broken)
        EXPECT_EQ(
            game.errorOf(R"({"initial": "a", "states": [{"name": "a", "transitions": [], )" + std::string(state) + "}]}"), error);
}

TEST(StateMachines, EndTheVisitOfAState)
{
    Machines game;
    steps.clear();
    auto machine = game.build(R"({"initial": "spin", "states": [
        {"name": "spin", "_type": "sample.SpinState", "transitions": [{"action": "spin"}, {"action": "win"}]},
        {"name": "win", "transitions": []}]})");
    auto* spin = dynamic_cast<sample::SpinState*>(machine->getState("spin"));
    ASSERT_TRUE(spin);
    spin->symbols = 5;
    BaseSignal reels;
    reels.add(spin->visit().bind([] { steps += "reels "; }));
    spin->processManager().clock().after(1, spin->visit().bind([] { steps += "late "; }));
    spin->processManager().tweens.add(
        "fade", Tween::number(0, 1, 5, {}, {.onComplete = game.scope.bind([](Animation&) { steps += "faded "; })}));
    spin->entered.add(game.scope.bind([] { steps += "entered "; }));
    spin->postEnteredCallbacks.push_back(game.scope.bind([](State& state) { steps += state.name() + " "; }));
    reels.dispatch();
    machine->perform("spin");
    reels.dispatch();
    game.seconds(2);
    EXPECT_EQ(steps, "reels faded entered spin ");
    EXPECT_EQ(spin->symbols, 0);
    machine->dispose();
    EXPECT_FALSE(processes::ProcessManager::instance().getMiniProcessManager("spin"));
}

TEST(MasterControlProgram, KnowsWhereThePlayerIs)
{
    Shown game;
    auto& mcp = game.get<model::IMasterControlProgram>();
    int changes = 0;
    mcp.onChangeStateSignal.add(game.scope.bind([&] { ++changes; }));
    EXPECT_EQ(mcp.getCurrentGameType(), "ALL");
    mcp.setState("top_lobby");
    EXPECT_EQ(changes, 0) << "it is there";
    mcp.executeAction("back");
    EXPECT_EQ(changes, 1) << "although nothing has changed";

    // Each path starts in the top lobby; "back" is an action, the others are states.
    const struct {
        std::vector<const char*> way;
        const char *state, *gameType;
    } ways[] = {
        {{"map_slots_lobby", "slots_game"}, "map_slots_lobby", "MAPSLOTS"},
        {{"map_slots_lobby", "map_slots_game", "back", "map_slots_server_leave"}, "map_slots_server_leave", "MAPSLOTS"},
        {{"slots_game", "back"}, "slots_player_leave", "SLOTS"},
        {{"slots_tournament", "back", "slots_server_leave", "slots_lobby", "back"}, "top_lobby", "ALL"},
        {{"blackjack_lobby", "blackjack_tutorial", "back"}, "blackjack_tutorial_confirm", "BLACKJACK"},
        {{"blackjack_game", "blackjack_server_leave", "blackjack_game"}, "blackjack_game", "BLACKJACK"},
        {{"poker_lobby", "poker_game", "back", "poker_server_leave", "poker_lobby"}, "poker_lobby", "POKER"},
        {{"pokervideo_lobby", "pokervideo_game", "pokervideo_player_leave"}, "pokervideo_player_leave", "VIDEOPOKER"},
        {{"keno_lobby", "keno_game", "back", "keno_lobby"}, "keno_lobby", "KENO"},
        {{"bingo_game", "bingo_lobby"}, "bingo_lobby", "BINGO"},
    };
    int left = 0;
    mcp.getStateEnteredSignalByName("slots_server_leave")->add(game.scope.bind([&] { ++left; }));
    for (const auto& [way, state, gameType] : ways) {
        mcp.reset();
        for (const char* step : way)
            step == std::string_view("back") ? mcp.executeAction(step) : mcp.setState(step);
        EXPECT_EQ(mcp.currentState(), state);
        EXPECT_EQ(mcp.getCurrentGameType(), gameType);
    }
    EXPECT_EQ(left, 0) << "the states of before have ended";
    EXPECT_EQ(mcp.getStateEnteredSignalByName("nowhere"), nullptr);
}

// Whoever is called back to the lobby on the way, such as by a renewed login, isn't carried off from there later.
TEST(Travel, EndsWithTheReturnToTheLobby)
{
    Shown game;
    const DrawingPause pause = game.loop.pauseDrawing();
    for (const bool isCalledBack : {false, true}) {
        game.get<model::IMasterControlProgram>().reset();
        bool isThere = false;
        game.get<games::Travel>().go(
            model::MasterControlProgram::STATE_MAP_SLOTS_GAME, game.scope.bind([&] { isThere = true; }), games::Travel::Covered);
        game.get<BaseSignal>("LoadingViewLoadedSignal").dispatch();
        game.seconds(1);
        if (isCalledBack)
            game.get<BaseSignal>("ForceReturnToLobbySignal").dispatch();
        game.seconds(6);
        EXPECT_EQ(isThere, !isCalledBack);
    }
    // The same if the dialog where the way began is closed.
    game.get<model::IMasterControlProgram>().reset();
    game.count("DisplayLobbySignal");
    Scope dialog;
    game.get<games::Travel>().go(model::MasterControlProgram::STATE_MAP_SLOTS_GAME, dialog.bind([] {}), games::Travel::Covered);
    game.get<BaseSignal>("LoadingViewLoadedSignal").dispatch();
    dialog.clear();
    game.seconds(6);
    EXPECT_TRUE(game.get<model::IMasterControlProgram>().isCurrentStateLobby());
    EXPECT_EQ(game.count("DisplayLobbySignal"), 1);
}
