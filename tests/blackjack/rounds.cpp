#include "AtTable.h"
#include "doors/Accounts.h"
#include "doors/Ads.h"

// A hit, a double, a split and an insurance; at the end the balance must match the server's.
TEST(BlackjackTable, PlaysAnEvening)
{
    AtTable game;
    game.sitDown();
    game.keepPicture("bj-01-bet");
    const double before = game.player().chips;

    // The player can choose what to do before their turn.
    game.wish("Ts 2h", "9c 9d", "8c");
    game.casino().plan().mishap({.path = "common/playerData", .kind = house::Mishap::Slow, .seconds = 3});
    game.get<service::IPlayerService>().forceUpdatePlayerData();
    game.seconds(0.1);
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("hitButton"); }, 30));
    EXPECT_EQ(game.hand()->cards, (std::vector<std::string>{"Ts", "2h"}));
    EXPECT_EQ(game.player().chips, before - 50) << "also if a late answer doesn't know of the bet yet";
    game.press("hitButton");
    game.keepPicture("bj-02-chosen ahead");
    ASSERT_TRUE(game.waitFor([&] { return game.hand() && game.hand()->cards.size() == 3; }, 10));
    game.keepPicture("bj-03-card flies");
    game.seconds(1);
    game.keepPicture("bj-04-twenty");
    game.press("standButton");
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == before + 50; }, 40)) << game.player().chips;
    game.seconds(1);
    game.keepPicture("bj-05-won");

    // A double, and the dealer is bust.
    ASSERT_TRUE(game.waitForBets());
    game.seconds(0.5);
    game.keepPicture("bj-06-next bet");
    game.wish("6s 5d", "Td 6c", "Th 9h");
    game.press("2xBetButton");
    game.press("doubleDownButton");
    ASSERT_TRUE(game.waitFor([&] { return game.hand() && game.hand()->isDoubledDown(); }, 30));
    game.seconds(0.6);
    game.keepPicture("bj-07-doubled");
    EXPECT_EQ(game.hand()->bet, 200);
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == before + 250; }, 40)) << game.player().chips;
    game.seconds(1.5);
    game.keepPicture("bj-08-double win");

    // A split, whose second hand is doubled.
    ASSERT_TRUE(game.waitForBets());
    game.wish("8s 8d", "Tc 5h", "Td 3s Th Kh");
    game.press("rebetButton");
    game.press("splitButton");
    ASSERT_TRUE(game.waitFor([&] { return game.hand(1); }, 30));
    game.seconds(0.8);
    game.keepPicture("bj-09-split");
    EXPECT_EQ(game.hand(1)->bet, 100) << "as much as on the first hand";
    game.press("standButton");
    ASSERT_TRUE(game.waitFor([&] { return game.table().activeHandNumber == 1 && game.isOffered("doubleDownButton"); }, 20));
    game.seconds(0.8);
    game.keepPicture("bj-10-second hand");
    game.press("doubleDownButton");
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == before + 550; }, 40)) << game.player().chips;
    game.seconds(1.2);
    game.keepPicture("bj-11-three bets won");

    // The player declines the insurance, and the dealer has no blackjack.
    ASSERT_TRUE(game.waitForBets());
    game.wish("Ts 9s", "7d Ac", "");
    game.press("minBetButton");
    ASSERT_TRUE(game.waitFor([&] { return game.isOffered("declineInsuranceButton"); }, 30));
    game.seconds(0.5);
    game.keepPicture("bj-12-insurance");
    game.press("declineInsuranceButton");
    game.press("standButton");
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == before + 600; }, 60)) << game.player().chips;
    ASSERT_TRUE(game.waitForBets());
    game.keepPicture("bj-13-end");
}

// A player who has missed a round can choose a bet for the next one.
TEST(BlackjackTable, TakesABetAhead)
{
    AtTable game;
    game.sitDown();
    const double before = game.player().chips;
    ASSERT_TRUE(game.waitFor([&] { return game.table().state() == "OUT"; }, 30));
    game.seconds(1);
    game.press("minBetButton");
    game.get<service::IAdService>().adEventSignal.dispatch(true);
    EXPECT_EQ(game.table().pendingBet, 0) << "nobody plays below an ad";
    game.press("minBetButton");
    game.view()->getButtonFromGroup("changeSeatButton", 4)->dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitFor([&] { return game.player().seatNumber() == 5; }, 30));
    EXPECT_EQ(game.table().pendingBet, 0) << "the new place shows no bet";
    for (double bet : {70., 80.}) {
        game.signal("CustomBetSignal").dispatch(bet);
        EXPECT_EQ(game.table().pendingBet, bet) << "the new amount counts";
    }
    for (double bet : {50., 0., 100.}) { // pressing the same bet again removes it
        game.press(bet == 100 ? "2xBetButton" : "minBetButton");
        EXPECT_EQ(game.table().pendingBet, bet);
    }
    EXPECT_GE(game.table().company().size(), 2u) << "neighbours can be muted and reported";
    game.get<signals::command::BetCommandSignal>().dispatch(50); // too early
    game.wish("Ts Th", "9c 9d");
    game.seconds(1);
    game.keepPicture("bj-14-bet ahead");
    EXPECT_EQ(game.player().chips, before);
    ASSERT_TRUE(game.waitFor([&] { return game.player().chips == before - 100; }, 90)) << game.table().state();
    game.seconds(0.5);
    game.keepPicture("bj-15-it counts");
    EXPECT_FALSE(game.isOffered("minBetButton"));
    game.press("standButton");
    ASSERT_TRUE(game.waitForBets()) << "it counts once";
    EXPECT_EQ(game.player().chips, before + 100);
}

// Chips that come while a player sits out count at once: no button bets more than it says.
TEST(BlackjackTable, OffersNewChipsForTheNextRound)
{
    AtTable game;
    game.guest().chips = 180;
    game.sitDown();
    game.wish("Ts 6h", "9c Td");
    game.press("2xBetButton");
    game.press("standButton");
    ASSERT_TRUE(game.waitFor([&] { return game.table().state() == "OUT"; }, 90));
    const auto receive = [&](double chips) {
        game.guest().chips = chips;
        game.signal("LoadPlayerSignal").dispatch();
        return game.waitFor([&] { return game.player().chips == chips; }, 5);
    };
    game.press("allInBetButton");
    EXPECT_EQ(game.table().pendingBet, 80);
    game.press("rebetButton"); // 100
    ASSERT_TRUE(receive(1080));
    EXPECT_TRUE(game.isOffered("allInBetButton"));
    EXPECT_FALSE(game.view()->getControl("preSelect")->visible()) << "80 chips are chosen, not 1,080";
    ASSERT_TRUE(receive(5000));
    game.keepPicture("bj-18-new chips");
    EXPECT_EQ(game.table().state(), "OUT");
    EXPECT_FALSE(game.isOffered("allInBetButton"));
    EXPECT_FALSE(game.view()->getControl("preSelect")->visible()) << "80 chips are chosen, not 100";
    game.press("maxBetButton");
    EXPECT_EQ(game.table().pendingBet, 2500);
}

// The button for twice the highest bet is hidden. The buttons beside it close the gap, others keep their places.
TEST(BlackjackTable, LeavesNoHoleBetweenItsBets)
{
    AtTable game;
    game.sitDown();
    const auto places = [&] {
        std::map<double, std::string> places;
        for (const char* bet : {"halfBetButton", "minBetButton", "2xBetButton", "maxBetButton", "moreBetButton", "rebetButton"}) {
            if (auto* button = game.view()->getButton(bet); button->visible())
                places[button->x()] = bet;
        }
        return places;
    };
    const auto before = places();
    EXPECT_EQ(before.size(), 5u);
    game.wish("Ts Th", "9c 9d");
    game.press("maxBetButton");
    game.press("standButton");
    ASSERT_TRUE(game.waitForBets());
    const auto after = places();
    std::string row;
    for (auto place = after.begin(); place != after.end(); ++place) {
        row += place->second + " ";
        if (place != after.begin()) {
            EXPECT_EQ(place->first - std::prev(place)->first, 124) << place->second;
        }
    }
    EXPECT_EQ(row, "halfBetButton minBetButton maxBetButton moreBetButton rebetButton ");
    for (const auto& [x, bet] : before) {
        if (bet == "maxBetButton" || bet == "moreBetButton") {
            EXPECT_EQ(after.at(x), bet);
        }
    }
}

// Whoever has bet all chips can't insure the hand, but can take even money for a blackjack.
TEST(BlackjackTable, PaysEvenMoneyToWhoeverHasBetAll)
{
    for (const bool hasBlackjack : {false, true}) {
        AtTable game;
        game.guest().chips = 50;
        game.sitDown();
        game.wish(hasBlackjack ? "As Ks" : "Ts 9s", "7d Ac");
        game.press("minBetButton");
        ASSERT_TRUE(game.waitFor([&] { return game.isOffered("declineInsuranceButton"); }, 30));
        EXPECT_EQ(game.player().chips, 0);
        EXPECT_EQ(game.isOffered("acceptInsuranceButton"), hasBlackjack);
        game.keepPicture(hasBlackjack ? "bj-17-even money" : "bj-16-no insurance");
        game.view()->getButton("acceptInsuranceButton")->dispatch(display::EventType::Triggered);
        EXPECT_EQ(game.isOffered("declineInsuranceButton"), !hasBlackjack) << "the question is still open";
        EXPECT_EQ(game.waitFor([&] { return game.player().chips == 100; }, 10), hasBlackjack);
    }
}
