#include "doors/Map.h"
#include "games/ILeavableGame.h"
#include "games/LeaveQuestion.h"
#include "games/MasterControlProgram.h"
#include "lobby/GameLauncher.h"
#include "lobby/LobbyUtil.h"
#include "player/ZAZSlotsPlayerModel.h"
#include "popups/MessagePopupDialogView.h"
#include "server/ExperimentModel.h"
#include "server/GameSpecs.h"
#include "server/IsInteractive.h"
#include "server/StartupData.h"
#include "support/game/Shown.h"

using Games = std::vector<std::string>;
namespace LobbyUtil = util::LobbyUtil;

TEST(Lobbies, FollowFromTheGamesOnOffer)
{
    const struct {
        Games games;
        int map;
        const char* lobby;
    } cases[] = {
        {{"map:4001"}, 4001, "map_slots_lobby"},
        {{"map"}, 0, "map_slots_lobby"},
        {{"slots", "map:4001"}, 4001, "top_lobby"},
        {{"videopoker"}, -1, "pokervideo_lobby"},
        {{"darts"}, -1, "slots_lobby"},
        {{}, -1, "top_lobby"},
    };
    for (const auto& [games, map, lobby] : cases) {
        EXPECT_EQ(LobbyUtil::getMapSpecId(games), map);
        EXPECT_EQ(LobbyUtil::determineTopMostLobby(games), lobby);
    }
}

TEST(Lobbies, WelcomeNewPlayersByTheirExperiments)
{
    const struct {
        std::vector<std::string> tags;
        uint32_t xp;
        const char *lobby, *game;
    } cases[] = {
        {{}, 0, "top_lobby", ""}, {{"exp.new_player_entry.blackjackGame"}, 0, "blackjack_lobby", "BLACKJACK"},
        {{"exp.new_player_entry.slotsLobby", "exp.new_player_entry.blackjackGame"}, 0, "slots_lobby", "BLACKJACK"},
        {{"exp.new_player_entry.pokerGame"}, 0, "top_lobby", ""}, // the experiment with poker isn't on
        {{"exp.new_player_entry.pokerGame", "exp.poker.on"}, 0, "poker_lobby", "POKER"},
        {{"exp.returning_player_lobby.lastGamePlayed"}, 7, "top_lobby", ""}, // there is no last game
    };
    for (const auto& [tags, xp, lobby, game] : cases) {
        Shown shown;
        shown.injector.value(Games{"slots", "blackjack", "poker"}, "availableGames");
        shown.get<model::ExperimentModel>().setTags(tags);
        shown.get<model::ZAZSlotsPlayerModel>().setXp(xp);
        auto& launcher = shown.get<command::lobby::GameLauncher>();
        EXPECT_EQ(launcher.firstLobby(), lobby);
        EXPECT_EQ(launcher.newPlayersGame(), game);
    }
}

// The lobby that opens depends on where the last machine stands: on the map or in the grid.
TEST(Lobbies, RememberWhereTheLastMachineStands)
{
    Shown shown;
    auto startup = make<dataModel::StartupData>();
    startup->slotSpecs = dataModel::SpecList(
        Value::list({Value::map({{"id", 4101}, {"mapSlot", true}}), Value::map({{"id", 4111}, {"mapSlot", false}})}));
    shown.get<model::GameSpecs>().setStartupData(startup);
    shown.get<model::ExperimentModel>().setTags({"exp.returning_player_lobby.lastGamePlayed"});
    auto& player = shown.get<model::ZAZSlotsPlayerModel>();
    player.setXp(7);
    const auto last = make<dataModel::GameReference>();
    player.lastGame = last;
    const struct {
        Games games;
        uint32_t machine;
        const char* lobby;
    } cases[] = {{{"map:4001", "slots"}, 4101, "map_slots_lobby"}, {{"map:4001", "slots"}, 4111, "slots_lobby"},
        {{"slots", "poker"}, 4101, "slots_lobby"}, {{"map:4001", "poker"}, 4111, "top_lobby"}};
    for (const auto& [games, machine, lobby] : cases) {
        shown.injector.value(games, "availableGames");
        last->gameSpecId = machine;
        EXPECT_EQ(shown.injector.make<command::lobby::GameLauncher>()->firstLobby(), lobby) << machine;
    }
}

// Several requests for a lobby while it waits for the tournaments open it only once.
TEST(Lobbies, WaitForTheTournaments)
{
    Shown game;
    game.injector.value(Games{"map:4001"}, "availableGames");
    game.start();
    auto startup = make<dataModel::StartupData>();
    startup->isTournamentsEnabled = true;
    game.get<model::GameSpecs>().setStartupData(startup);
    game.injector.value(Games{"map:4001"}, "availableGames");
    int maps = 0, questions = 0;
    game.get<signals::command::DisplayMapLobbyCommandSignal>().add(game.scope.bind([&] { ++maps; }));
    game.get<BaseSignal>("GetTournamentThemeSignal").add(game.scope.bind([&] { ++questions; }));
    for (int i = 0; i < 2; ++i)
        game.get<BaseSignal>("DisplayLobbySignal").dispatch();
    EXPECT_EQ(questions, 2);
    EXPECT_EQ(maps, 0);
    for (int i = 0; i < 2; ++i)
        game.get<BaseSignal>("UpdatedTournamentThemeSignal").dispatch();
    EXPECT_EQ(maps, 1);
}

namespace {

struct Slots : service::ILeavableGame {
    bool leave() override { return ++left, isSeated; }
    const char* questionBeforeLeaving() const override { return question; }
    const char* question = nullptr;
    int left = 0;
    bool isSeated = true;
};

}

TEST(Games, AreLeftWhateverTheServerDoes)
{
    Shown game;
    Slots slots;
    game.injector.share<service::ILeavableGame>(slots, "MAPSLOTS");
    auto& mcp = game.get<model::IMasterControlProgram>();
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    int maps = 0;
    game.get<signals::command::DisplayMapLobbyCommandSignal>().add(game.scope.bind([&] { ++maps; }));
    game.get<BaseSignal>("ShowLoadingViewSignal").add(game.scope.bind([&] {
        game.get<BaseSignal>("LoadingViewLoadedSignal").dispatchAsync();
    }));
    const struct {
        bool isSeated, answers;
        double seconds;
    } cases[] = {{true, true, 0.1}, {false, false, 0.1}, {true, false, 11}};
    for (const auto& [isSeated, answers, seconds] : cases) {
        slots.isSeated = isSeated;
        mcp.reset();
        mcp.setState("map_slots_lobby");
        mcp.setState("map_slots_game");
        player.inGame = answers ? nullptr : make<dataModel::GameReference>(); // the game clears it with the answer
        const int before = maps;
        game.get<BaseSignal>("LeaveTableCommandSignal").dispatch();
        if (answers)
            mcp.setState("map_slots_server_leave");
        game.get<BaseSignal>("LeaveTableCommandSignal").dispatch(); // a repeated request changes nothing
        game.seconds(seconds);
        EXPECT_EQ(mcp.currentState(), "map_slots_server_leave");
        EXPECT_EQ(maps - before, 1);
        EXPECT_FALSE(player.inGame) << "no friend could be joined";
    }
    // In a lobby the signal does nothing.
    mcp.reset();
    mcp.setState("map_slots_lobby");
    game.get<BaseSignal>("LeaveTableCommandSignal").dispatch();
    game.seconds(11);
    EXPECT_EQ(mcp.currentState(), "map_slots_lobby");

    // A player who has started another game meanwhile stays there.
    mcp.reset();
    mcp.setState("map_slots_game");
    game.get<BaseSignal>("LeaveTableCommandSignal").dispatch();
    const int before = maps;
    game.get<BaseSignal>("ForceReturnToLobbySignal").dispatch();
    mcp.setState("map_slots_game");
    game.seconds(20);
    EXPECT_EQ(mcp.currentState(), "map_slots_game");
    EXPECT_EQ(maps, before);
}

TEST(Games, AskWhoHasSomethingToLose)
{
    Shown game;
    Slots slots;
    game.injector.share<service::ILeavableGame>(slots, "SLOTS");
    auto& mcp = game.get<model::IMasterControlProgram>();
    auto& player = game.get<model::ZAZSlotsPlayerModel>();
    const auto question = [&] { return game.popups->getPopupByClass<view::MessagePopupDialogView>(); };
    enum Answer { None, Yes, No, TournamentEnds };
    const struct {
        const char* question;
        bool mustGo;
        Answer answer;
        const char* then;
    } cases[] = {{nullptr, false, None, "slots_player_leave"}, {"leave_table_confirm_message", true, None, "slots_player_leave"},
        {"leave_table_confirm_message", false, Yes, "slots_player_leave"},
        {"leave_table_confirm_message", false, No, "slots_tournament"},
        {"leave_table_confirm_tournament_message", false, TournamentEnds, "slots_tournament"}};
    for (const auto& [text, mustGo, answer, then] : cases) {
        SCOPED_TRACE(int(answer));
        mcp.reset();
        mcp.setState("slots_tournament");
        slots.question = text;
        slots.left = 0;
        player.forceLeaveTable = mustGo;
        mcp.executeAction("back");
        game.get<games::LeaveQuestion>().ask();
        game.seconds(0.5);
        ASSERT_EQ(bool(question()), answer != None);
        if (answer == TournamentEnds)
            game.get<BaseSignal>("TournamentEndedSignal").dispatch();
        else if (answer != None)
            game.tap(question()->layout().getControl(answer == Yes ? "okButton" : "cancelButton"));
        game.seconds(0.5);
        EXPECT_FALSE(question());
        EXPECT_FALSE(player.forceLeaveTable);
        EXPECT_EQ(mcp.currentState(), then);
        EXPECT_EQ(slots.left, answer == None || answer == Yes);
    }
}
