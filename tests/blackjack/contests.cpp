#include "blackjack/TableModel.h"
#include "blackjack/TableService.h"
#include "blackjack/TableView.h"
#include "blackjack/table/BetControls.h"
#include "device/Script.h"
#include "doors/Blackjack.h"
#include "tournaments/AtTournament.h"

// A player who cancels the question about leaving stays in the tournament; one who leaves is out.
TEST(BlackjackContest, CanBeLeft)
{
    AtTournament game({2048, 1536, 264}, {"slots", "blackjack"});
    auto& table = game.get<model::TableModel>();
    game.press(game.buyIn("BLACKJACK"), "buyButton");
    auto room = [&] { return game.find<view::TableView>(); };
    ASSERT_TRUE(game.waitFor([&] { return room() && room()->isLoaded(); }, 60));
    const int usual = room()->numChildren();
    EXPECT_TRUE(game.waitFor([&] { return room()->numChildren() > usual; }, 30)) << "nothing tells that the tournament starts";
    ASSERT_TRUE(game.waitFor([&] { return table.state() == "BET"; }, 30)) << table.state();
    game.seconds(4);
    game.keepPicture("contest-01-bet");
    EXPECT_EQ(game.place(), "blackjack_tournament");

    auto& mcp = game.get<model::IMasterControlProgram>();
    const double least = table.tableSpec()->minBet;
    for (const char* answer : {"cancelButton", "okButton"}) {
        game.player().setTableBalance(least);
        EXPECT_FALSE(game.get<service::TableService>().questionBeforeLeaving()) << "only all in is left";
        game.player().setTableBalance(least + 1);
        mcp.executeAction("back");
        game.waitFor([&] { return game.popups().isPopupShown<view::MessagePopupDialogView>(); }, 5);
        game.seconds(1);
        auto* question = game.popups().getPopupByClass<view::MessagePopupDialogView>();
        ASSERT_TRUE(question) << answer;
        game.keepPicture("contest-02-leave");
        game.press(question, answer);
        if (std::string_view(answer) == "cancelButton") {
            EXPECT_EQ(game.place(), "blackjack_tournament");
        }
    }
    ASSERT_TRUE(game.waitFor([&] { return game.place().find("lobby") != std::string::npos; }, 30)) << game.place();
    EXPECT_TRUE(std::isnan(double(game.player().tournamentChips)));
    game.seconds(3);
    game.keepPicture("contest-03-lobby");
}

// The first lobby after a new start may be the one to which the tournament leads.
TEST(BlackjackContest, GoesOnAfterANewStart)
{
    TestHome device;
    SteppedTime clock;
    house::Casino house(packedShelf(), clock);
    for (const bool isBack : {false, true}) {
        Application game(&device, TestGame::InProcess, {.games = {"slots", "blackjack"}});
        game.playAt(house);
        game.open();
        game.seconds(3);
        if (!isBack) {
            logIn(game);
            game.get<signals::command::SitAtTournamentTableCommandSignal>().dispatch(false);
        }
        ASSERT_TRUE(game.waitFor([&] { return game.find<view::TableView>(); }, 30)) << isBack;
        game.seconds(3);
        if (!isBack)
            continue;
        int messages = 0;
        Scope scope;
        game.get<signals::DisplayMessagePopupSignal>().add(scope.bind([&](dataModel::MessagePopupContent&) { ++messages; }));
        game.get<device::Script>().raise("network.lost");
        game.frames(30, 0.2);
        game.get<device::Script>().raise("network.back");
        game.frames(50, 0.2);
        EXPECT_TRUE(game.find<view::TableView>()) << "the player is back after an outage, too";
        EXPECT_EQ(messages, 0) << "no message speaks of the lobby";
        game.signal("LeaveTableCommandSignal").dispatch();
        const auto place = [&] { return game.get<model::IMasterControlProgram>().currentState(); };
        EXPECT_TRUE(game.waitFor([&] { return place() == "blackjack_lobby"; }, 30)) << place();
    }
}

// Elsewhere a bet that is too high leads to the shop.
TEST(BlackjackContest, OffersOnlyBetsThatCanBePaid)
{
    const auto table = make<dataModel::spec::TableSpec>();
    table->minBet = 50;
    table->maxBet = 1000;
    for (const bool isContest : {false, true}) {
        table->tournament = isContest;
        const auto offer = [&](double chips) { return mediator::offerBets(*table, chips, 400, false); };
        EXPECT_TRUE(isSet(offer(800).twice) && isSet(offer(200).half));
        EXPECT_EQ(isSet(offer(799).twice), !isContest);
        EXPECT_EQ(isSet(offer(199).half), !isContest);
    }
}
