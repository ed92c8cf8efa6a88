#include "themes/AtTheme.h"
#include "twentyOne/BJSlotsView.h"
#include "ui/controls/LocLabel.h"

namespace {

struct AtCards : AtTheme {
    using AtTheme::AtTheme;
    view::BJSlotsView& table() { return dynamic_cast<view::BJSlotsView&>(*window()); }
    std::string value(size_t line)
    {
        return dynamic_cast<ui::controls::LocLabel&>(*table().besideHand("handValueText", line)).text();
    }
    std::string text(const char* label) { return window()->getLocLabel(label)->text(); }
};

// Reel by reel from the top, then the dealer's.
constexpr const char *blackjacks
    = R"({"cards": ["Ah", "Td", "9c", "Kh", "Ad", "Qs", "7d", "6h", "4s", "5c", "8d", "5s", "9d", "7s", "3c",
    "As", "4c", "2d", "3d"]})",
    *bust = R"({"cards": ["8h", "Td", "9c", "8s", "5d", "Qs", "7d", "Kh", "4s", "5c", "8d", "5s", "9d", "7s", "3c",
    "6s", "Tc", "9h"]})";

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
            ASSERT_TRUE(game.waitFor([&] { return !game.table().dealer().mayHaveBlackjack(); }, 5));
            game.seconds(0.5);
            game.look("blackjacks");
            ASSERT_TRUE(game.waitFor([&] { return game.table().dealer().isDone(); }, 5));
            game.seconds(0.5);
            EXPECT_EQ(game.text("dealerHandValue"), "20");
            game.look("wins");
            game.waitUntilFree();
            EXPECT_EQ(game.chips(), game.guest().chips);

            game.spinToEnd(bust);
            ASSERT_TRUE(game.waitFor([&] { return game.table().dealer().isDone(); }, 5));
            game.seconds(0.6);
            EXPECT_EQ(game.text("dealerHandValue"), "");
            EXPECT_EQ(game.value(0), "BUST");
            game.look("the dealer is out");
            game.waitUntilFree();
            EXPECT_EQ(game.chips(), game.guest().chips);
        }
    }
}
