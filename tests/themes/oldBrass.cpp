#include "kit/Label.h"
#include "themes/AtTheme.h"

// Each press adds a line; after the last one it starts at one again. Rods, plates and the bet follow; free spins keep their
// lines.
TEST(OldBrass, LinesAreChosenOneByOne)
{
    AtTheme game("brass lines");
    game.sitDown(4115);
    mediator::BetPanel& bets = game.mediator().bets();
    view::SlotsWindow& tavern = *game.window();
    const auto press = [&] { tavern.getButton("BetOneButton")->dispatch(display::EventType::Triggered); };
    const auto check = [&](int lines) {
        EXPECT_EQ(int(bets.paylines().size()), lines);
        EXPECT_EQ(tavern.getLabel("betAmount")->text(), std::to_string(int(bets.totalBet())));
        for (int line = 0; line < 5; ++line) {
            EXPECT_EQ(tavern.getControlFromGroup("paylines", line)->visible(), line < lines) << line;
            EXPECT_EQ(tavern.getControlFromGroup("paylineNumbers", line)->alpha() == 1, line < lines) << line;
            EXPECT_EQ(tavern.getControlFromGroup("paylineDotSelected", 2 * line + 1)->visible(), line < lines) << line;
        }
    };
    check(5);
    for (int lines : {1, 2, 3, 4, 5, 1, 2}) {
        press();
        SCOPED_TRACE(lines);
        check(lines);
    }

    game.spinToEnd(R"({"freeSpins": true})");
    EXPECT_DOUBLE_EQ(tavern.getControlFromGroup("paylines", 1)->alpha(), 0.2);
    ASSERT_TRUE(game.waitFor([&] { return game.mediator().freeSpins().awaitsStart(); }, 40));
    EXPECT_FALSE(AtTheme::isSeen(*tavern.getButton("BetOneButton")));
    press();
    check(2);
    game.mediator().onFreeSpinsButtonClicked();
    ASSERT_TRUE(game.waitFor([&] { return !game.mediator().freeSpins().isInSeries(); }, 300));
    game.waitUntilFree();
    EXPECT_TRUE(AtTheme::isSeen(*tavern.getButton("BetOneButton")));
    EXPECT_EQ(game.chips(), game.guest().chips);
}
