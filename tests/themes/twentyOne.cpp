#include "games/MasterControlProgram.h"
#include "themes/AtTheme.h"
#include "twentyOne/BJSlotsPaytableView.h"
#include "twentyOne/BJSlotsView.h"
#include "ui/controls/LocLabel.h"
#include "ui/controls/ZAZButton.h"
#include "view/PopupManager.h"

namespace {

struct AtCards : AtTheme {
    using AtTheme::AtTheme;
    view::BJSlotsView& table() { return dynamic_cast<view::BJSlotsView&>(*window()); }
    std::string value(size_t line)
    {
        return dynamic_cast<ui::controls::LocLabel&>(*table().besideHand("handValueText", line)).text();
    }
    int marksReached() // by the tide
    {
        int lit = 0;
        for (const char* mark : {"lit1", "lit2", "lit3"})
            lit += window()->getControl(mark)->alpha() > 0;
        return lit;
    }
    std::string text(const char* label) { return window()->getLocLabel(label)->text(); }
};

// The cards reel by reel from the top, then the dealer's.
constexpr const char *blackjacks
    = R"({"cards": ["Ah", "Td", "9c", "Kh", "Ad", "Qs", "7d", "6h", "4s", "5c", "8d", "5s", "9d", "7s", "3c",
    "As", "4c", "2d", "3d"]})",
    *bust = R"({"cards": ["8h", "Td", "9c", "8s", "5d", "Qs", "7d", "Kh", "4s", "5c", "8d", "5s", "9d", "7s", "3c",
    "6s", "Tc", "9h"]})",
    *moons = R"({"cards": ["Th", "Td", "8c", "Zs", "9s", "8d", "7d", "6h", "4s", "5c", "8d", "5s", "9d", "7s", "3c",
    "9c", "9d"]})",
    *manyCards = R"({"cards": ["Th", "Td", "8c", "Ah", "9s", "8d", "7d", "6h", "4s", "5c", "8d", "5s", "9d", "7s", "3c",
    "2c", "3d", "3h", "3s", "4c", "9d"]})";

}

TEST(TwentyOne, NineHandsPlayAgainstTheDealer)
{
    for (const auto& [device, screen] : themeScreens) {
        for (const int machine : {4112, 4113}) {
            SCOPED_TRACE(std::string(device) + " " + std::to_string(machine));
            AtCards game("cards " + std::to_string(machine) + " " + device, screen);
            game.sitDown(machine);
            game.look("seated");
            EXPECT_EQ(game.text("deckShoeInfoLabel2"), "100% left");

            game.spinToEnd(blackjacks);
            EXPECT_EQ(game.value(1), "21"); // the top row
            EXPECT_TRUE(game.table().dealer().mayHaveBlackjack());
            EXPECT_FALSE(game.mediator().gate().isOpen());
            game.look("an ace up");
            const auto isTense = [&] {
                return game.window()->localSoundManager()->getTrackBySoundId("sounds/Slots/Anticipation.mp3") != nullptr;
            };
            EXPECT_TRUE(game.waitFor(isTense, 1));
            ASSERT_TRUE(game.waitFor([&] { return !game.table().dealer().mayHaveBlackjack(); }, 5));
            game.seconds(0.5);
            EXPECT_FALSE(isTense()) << "the dealer's card is open";
            game.look("blackjacks");
            ASSERT_TRUE(game.waitFor([&] { return game.table().dealer().isDone(); }, 5));
            game.seconds(0.5);
            EXPECT_EQ(game.text("dealerHandValue"), "20");
            game.look("wins");
            if (machine == 4113) {
                EXPECT_EQ(game.marksReached(), 3);
            }
            game.waitUntilFree();
            EXPECT_EQ(game.chips(), game.guest().chips);

            game.spinToEnd(bust);
            ASSERT_TRUE(game.waitFor([&] { return game.table().dealer().isDone(); }, 5));
            game.seconds(0.6);
            EXPECT_EQ(game.text("dealerHandValue"), "");
            EXPECT_EQ(game.value(0), "BUST");
            game.look("the dealer is out");
            if (machine == 4113) {
                EXPECT_EQ(game.marksReached(), 0);
            }
            game.waitUntilFree();
            EXPECT_EQ(game.chips(), game.guest().chips);
        }
    }
}

// After a quick stop all cards and values are shown at once.
TEST(TwentyOne, QuickStopsSettleAtOnce)
{
    AtCards game("hurry");
    game.sitDown(4113);
    game.spin(moons);
    game.spins().mainAction();
    ASSERT_TRUE(game.waitFor([&] { return game.spins().areReelsAtRest() && game.table().dealer().isDone(); }, 2));
    game.seconds(0.3);
    EXPECT_EQ(game.text("dealerHandValue"), "18");
    EXPECT_EQ(game.value(1), "21");
    EXPECT_TRUE(game.table().besideHand("handValueStrikethrough", 1)->visible());
    EXPECT_FALSE(game.table().besideHand("handValueStrikethrough", 0)->visible());
    game.look("a moon counts");
    game.waitUntilFree();
    EXPECT_EQ(game.chips(), game.guest().chips);
}

TEST(TwentyOne, WhoPressesInTheDealersTurnEndsIt)
{
    AtCards game("many");
    game.sitDown(4112);
    game.spinToEnd(manyCards);
    game.seconds(0.3);
    EXPECT_FALSE(game.table().dealer().isDone());
    EXPECT_FALSE(game.spins().mainAction());
    EXPECT_TRUE(game.table().dealer().isDone());
    EXPECT_EQ(game.text("dealerHandValue"), ""); // the dealer is bust
    game.seconds(0.9);
    game.look("six cards");
    EXPECT_EQ(game.text("bigWinMessage1"), "EXCELLENT");
    game.seconds(3);
    game.look("line by line");
    game.waitUntilFree();
    EXPECT_EQ(game.chips(), game.guest().chips);
}

TEST(TwentyOne, FreeSpinsAreDealtToo)
{
    for (const int machine : {4112, 4113}) {
        AtCards game("night " + std::to_string(machine));
        game.sitDown(machine);
        game.spinToEnd(R"({"freeSpins": true})");
        game.playFreeSpins();
    }
}

TEST(TwentyOne, RulesTellWhatTheMachineDoes)
{
    for (const auto& [device, screen] : themeScreens) {
        AtCards game("rules " + std::string(device), screen);
        game.sitDown(4113);
        game.window()
            ->getButton(device == std::string("phone") ? "phonePaytableButton" : "paytableButton")
            ->dispatch(display::EventType::Triggered);
        auto dialog = [&] { return game.get<view::PopupManager>().getPopupByClass<view::BJSlotsPaytableView>(); };
        ASSERT_TRUE(game.waitFor([&] { return dialog() && dialog()->isLoaded(); }, 5));
        auto page = [&](const char* button) {
            dialog()->getButton(button)->dispatch(display::EventType::Triggered);
            game.seconds(0.5);
        };
        game.seconds(1);
        game.look("1");
        EXPECT_EQ(dialog()->getLocLabelFromGroup("label", 12)->text(),
            "3 moons anywhere bring 4 free spins. A tie pays, too, while they last.");
        page("rightPageButton");
        game.look("2");
        page("rightPageButton");
        game.look("3");
        page("leftPageButton");
        page("leftPageButton");
        page("leftPageButton"); // there is no page before the first one
        EXPECT_TRUE(dialog()->getControlFromGroup("page", 3)->visible());
        game.look("4");
        page("closeButton");
        ASSERT_TRUE(game.waitFor([&] { return !dialog() && game.mediator().gate().isOpen(); }, 3));
    }
}

TEST(TwentyOne, AutoSpinsAddUpWithTheHouse)
{
    for (const int machine : {4112, 4113}) {
        AtCards game("auto " + std::to_string(machine));
        game.sitDown(machine);
        const int spins = getenv("MANY_SPINS") ? 100 : 8;
        game.casino().plan().spin(house::Wish::read(json::read(bust)));
        game.mediator().autoSpins().start(spins);
        const auto next = [&] { return game.asked("slots/dospin") > 1; };
        EXPECT_TRUE(game.waitFor(next, 12)) << "six hands have won, and each is shown before";
        ASSERT_TRUE(game.waitFor(
            [&] {
                if (game.mediator().freeSpins().awaitsStart())
                    game.mediator().onFreeSpinsButtonClicked();
                for (const char* id : {"continueButton", "okFeedCloseButton"}) {
                    auto* button = game.window()->getButton(id, true);
                    if (button && button->visible() && game.isSeen(*button))
                        button->dispatch(display::EventType::Triggered);
                }
                return game.mediator().autoSpins().left() == 0 && game.spins().areReelsAtRest()
                    && game.mediator().gate().isOpen();
            },
            spins * 30));
        game.seconds(3);
        EXPECT_EQ(game.chips(), game.guest().chips);
        game.look("after");
    }
}

TEST(TwentyOne, ThePlayerLeavesInTheDealersTurn)
{
    AtCards game("leaving");
    game.get<model::IMasterControlProgram>().setState(model::MasterControlProgram::STATE_MAP_SLOTS_GAME);
    game.sitDown(4112);
    game.table().setShoeCardsRemaining(156);
    EXPECT_EQ(game.text("deckShoeInfoLabel2"), "50% left");
    game.table().takeFromShoe(160);
    EXPECT_EQ(game.text("deckShoeInfoLabel2"), "0% left");
    game.spinToEnd(blackjacks);
    EXPECT_FALSE(game.table().dealer().isDone());
    game.get<model::IMasterControlProgram>().executeAction("back");
    ASSERT_TRUE(game.waitFor([&] { return !game.window(); }, 20));
    game.seconds(5);
    EXPECT_EQ(game.chips(), game.guest().chips);
    game.sitDown(4112);
    game.spinToEnd(R"({"lose": true})");
    ASSERT_TRUE(game.waitFor([&] { return game.table().dealer().isDone(); }, 5));
    game.seconds(0.5);
    game.look("lost");
    game.waitUntilFree();
    EXPECT_EQ(game.chips(), game.guest().chips);
}
