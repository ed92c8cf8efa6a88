#include "kit/Label.h"
#include "machines/SlotsBetResponse.h"
#include "slots/machine/WinDisplay.h"
#include "sounds/SoundManager.h"
#include "themes/AtTheme.h"
#include "ui/controls/LocLabel.h"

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
    ASSERT_TRUE(game.waitFor([&] { return game.mediator().freeSpins().isInSeries(); }, 40));
    EXPECT_TRUE(tavern.getControl("freeSpinPlaybarContainer")->visible()) << "one bar replaces the other at once";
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

TEST(OldBrass, TheHighestWinFlashesFirst)
{
    AtTheme game("brass wins");
    game.sitDown(4115);
    auto answer = make<data::betable::SlotsBetResponse>();
    for (const double payout : {30, 90, 60}) {
        auto win = make<data::betable::SlotsOutcome>();
        win->outcome = data::betable::SlotsOutcome::WIN;
        win->payline = game.window()->spec().paylines()[answer->outcomes.size()];
        win->payout = payout;
        win->freeSpins = answer->outcomes.empty() ? 5 : 0;
        answer->outcomes.push_back(win);
    }
    game.window()->wins().highlightOutcomes(*answer);
    const auto& told = game.window()->getLocLabel("infoMessage1")->data();
    std::vector<std::string> order;
    game.waitFor(
        [&] {
            if (!told.empty() && (order.empty() || order.back() != told[0].toText()))
                order.push_back(told[0].toText());
            return order.size() == 3;
        },
        15);
    EXPECT_EQ(order, std::vector<std::string>({"90", "60", "30"}));

    game.seconds(0.5);
    const display::DisplayObject& message = *game.window()->getControl("infoMessage1");
    EXPECT_EQ(message.alpha(), 1);
    game.spin(R"({"lose": true})");
    EXPECT_EQ(message.alpha(), 0) << "it tells of the last spin";

    game.seconds(1);
    game.window()->wins().highlightOutcomes(*answer);
    game.window()->wins().kill();
    EXPECT_FALSE(game.window()->localSoundManager()->getTrackBySoundId("sounds/Slots/ScoreFlash.mp3")) << "nothing flashes";
}
