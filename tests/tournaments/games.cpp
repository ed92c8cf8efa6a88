#include "AtTournament.h"
#include "blackjack/TableModel.h"
#include "blackjack/TableView.h"
#include "doors/Celebrations.h"
#include "profiles/ProfileContainerView.h"
#include "tournaments/TournamentManager.h"

// Blackjack has tournaments with the same entries and results.
TEST(Tournaments, AreHeldAtTheTablesToo)
{
    AtTournament game({2048, 1536, 264}, {"slots", "blackjack"});
    auto& table = game.get<model::TableModel>();
    const double before = game.guest().chips;
    auto* entry = game.buyIn("BLACKJACK");
    ASSERT_TRUE(entry);
    game.guest().entryTokens = 3; // the last one has come with a letter
    game.refresh();
    EXPECT_EQ(entry->getLocLabel("joinGiftEntry_buyButtonText")->text(), "1 ticket\n(you have 3)");
    game.keepPicture("table-01-entry");
    game.press(entry, "buyButton");
    ASSERT_TRUE(game.waitFor([&] { return table.state() == "WAIT_TOURNAMENT_START"; }, 40));
    auto* countdown = game.waitForDialog("TournamentCountdownDialogView");
    ASSERT_TRUE(countdown);
    EXPECT_TRUE(countdown->getContextValue("time").toText().starts_with("0:")) << "from its first moment on";
    EXPECT_EQ(game.guest().chips, before - 1000);
    game.seconds(3);
    game.keepPicture("table-02-waiting");
    auto* view = game.find<view::TableView>();
    ASSERT_TRUE(view);
    game.casino().plan().wish("lastRound", true);
    auto isOffered
        = [&](const char* button) { return view->getButton(button)->visible() && view->getButton(button)->isEnabled(); };
    ASSERT_TRUE(game.waitFor([&] { return isOffered("minBetButton"); }, 60)) << table.state();
    EXPECT_EQ(game.player().tableBalance(), 2000);
    game.keepPicture("table-03-first bet");
    // All buttons work, even if the player hasn't finished the tutorial.
    game.casino().plan().wish("cards", Value::map({{"guest", "Ts 8h"}, {"dealer", "9c 9d"}}));
    game.press(view, "maxBetButton");
    EXPECT_EQ(game.player().tableBalance(), 1000);
    ASSERT_TRUE(
        game.waitFor([&] { return table.activeSeatNumber == game.player().seatNumber() && isOffered("standButton"); }, 60));
    game.press(view, "standButton");
    EXPECT_FALSE(isOffered("standButton"));
    game.popups().open("SettingsView");
    ASSERT_TRUE(game.waitFor([&] { return game.results() && game.results()->isLoaded(); }, 120)) << table.state();
    game.seconds(2);
    game.keepPicture("table-04-results");
    EXPECT_EQ(table.state(), "TOURNAMENT_ENDED");
    EXPECT_EQ(game.results()->results.size(), 5u);
    for (size_t row = 1; row < 5; ++row)
        EXPECT_LE(game.results()->results[row - 1]->place, game.results()->results[row]->place) << "the winner stands above";
    EXPECT_EQ(game.results()->getButton("backToLobbyButton")->label(), "To the lobby") << "and not to the coast";
    game.hand.tap(game.results()->getControlFromGroup("profileImage", 4));
    const auto profile = [&] { return game.popups().getPopupByClass<view::ProfileContainerView>(); };
    ASSERT_TRUE(game.waitFor([&] { return profile() && profile()->isLoaded(); }, 5)) << "a face leads to its profile";
    game.press(profile(), "closeButton");
    game.guest().chips = 0;
    game.casino().plan().mishap({.path = "bj/leave", .kind = house::Mishap::Slow, .seconds = 1});
    game.press(game.results(), "backToLobbyButton");
    EXPECT_FALSE(game.popups().isOpen("TournamentCountdownDialogView")) << "the next tournament is without this player";
    EXPECT_TRUE(game.waitFor([&] { return game.place() == "blackjack_lobby"; }, 30)) << game.place();
    game.seconds(5);
    EXPECT_TRUE(game.popups().isOpen("NewBustOutDialogView")) << "the last chips are gone";
}

TEST(Tournaments, AreAnnouncedInTheLobby)
{
    AtTournament game({2048, 1536, 264}, {"slots"});
    auto* toaster = dynamic_cast<view::BaseView*>(
        game.get<view::ViewLayerManager>().layerGetChildByName(view::Layer::HUD, "TournamentManagerView"));
    ASSERT_TRUE(toaster);
    auto* box = toaster->getControl("containerBox");
    EXPECT_FALSE(box->visible());
    view::Stage reels = game.get<view::ICelebrations>().take();
    game.signal("ShowTournamentSoonToasterSignal").dispatch();
    game.seconds(3);
    EXPECT_FALSE(box->visible()) << "it covers no game";
    reels = nullptr;
    game.seconds(2.5);
    game.keepPicture("games-01-toaster");
    EXPECT_TRUE(box->visible());
    game.seconds(10);
    EXPECT_FALSE(box->visible()) << "it does not stay";
    game.signal("ShowTournamentSoonToasterSignal").dispatch();
    const Point play = Hand::pixel(*toaster->getControl("playButton"));
    for (const bool isSeen : {false, true}) {
        game.seconds(0.8);
        game.hand.tap(play);
        EXPECT_EQ(box->visible(), !isSeen) << "who taps at once has meant what lies below";
    }
    auto* entry = game.waitForDialog("TournamentBuyInDialogView");
    ASSERT_TRUE(entry);
    game.seconds(0.5);
    game.keepPicture("games-02-entry");
}

// Both countdowns show a second more than is left, and end just after their moment.
TEST(Tournaments, AreCountedDown)
{
    AtTournament game;
    auto& manager = game.get<model::TournamentManager>();
    std::vector<double> starts, ends;
    Scope scope;
    game.signal("TournamentCountdownSignal").add(scope.bind([&](double left) { starts.push_back(std::floor(left / 1000)); }));
    game.signal("SlotsTournamentTimeRemainingSignal").add(scope.bind([&](double left) {
        ends.push_back(std::floor(left / 1000));
    }));
    auto in = [&](double seconds) { return Date{game.casino().now() + seconds * 1000}; };
    auto& mcp = game.get<model::IMasterControlProgram>();
    mcp.setState("slots_tournament");
    manager.startTournamentStartingTimer(in(3.5));
    manager.startSlotsTournamentEndingTimer(in(2.5));
    game.seconds(6);
    EXPECT_EQ(starts, (std::vector<double>{3, 2, 1, 0}));
    EXPECT_EQ(ends, (std::vector<double>{2, 1, 0}));

    auto* hud = dynamic_cast<view::BaseView*>(game.get<view::ViewLayerManager>().layerGetChildByName(view::Layer::HUD, "HUD"));
    ASSERT_TRUE(hud);
    auto clock = [&] {
        return std::pair(std::string(hud->getLocLabel("tournamentTimerLabel")->text()),
            std::string(hud->getLocLabel("tournamentTimer")->text()));
    };
    using Clock = std::pair<std::string, std::string>;
    EXPECT_EQ(clock(), Clock("Ends in", "0:00"));
    game.signal("TournamentRoundsRemainingSignal").dispatch(3);
    EXPECT_EQ(clock().second, " 2");
    game.signal("TournamentRoundsRemainingSignal").dispatch(1);
    EXPECT_EQ(clock(), Clock(" ", "Last round"));

    starts.clear();
    manager.startTournamentStartingTimer(in(-10));
    game.seconds(1.1);
    EXPECT_EQ(starts, std::vector<double>{0}) << "it has passed";
    starts.clear();
    manager.startTournamentStartingTimer(in(5));
    game.frames(200, 0.03);
    EXPECT_EQ(starts, (std::vector<double>{4, 3, 2, 1, 0})) << "late frames skip none";
    starts.clear();
    manager.startTournamentStartingTimer(in(59.5));
    game.seconds(1.1);
    mcp.setState("slots_server_leave");
    game.seconds(2.1);
    EXPECT_EQ(starts, (std::vector<double>{59, 0})) << "nobody waits any more";
}
