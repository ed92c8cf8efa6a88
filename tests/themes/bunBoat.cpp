#include "kit/Label.h"
#include "themes/AtTheme.h"
#include "ui/controls/AnimatedLabel.h"

// Spins given by neighbours cost no bet, and the bar shows how many are played and left.
TEST(BunBoat, NeighboursSpinsHaveCountersOfTheirOwn)
{
    constexpr int machine = 4116;
    AtTheme game("galley");
    game.sitDown(machine);
    const auto text = [&](const char* id) -> std::string {
        if (const auto* label = game.window()->getLabel(id, true))
            return label->text();
        const auto* letters = game.window()->getControl<ui::controls::AnimatedLabel>(id);
        return letters ? letters->text() : "";
    };
    const auto isShown = [&](const char* id) { return AtTheme::isSeen(*game.window()->getControl(id)); };
    const std::string bet = text("betAmount");

    auto& bank = game.get<model::SlotsBankModel>();
    game.guest().slots.socialSpins[machine] = 2;
    bank.setSocialSpinCount(machine, 2);
    bank.onUpdateSocialSpinCount.dispatch();
    game.window()->getButtonFromGroup("socialSpinsButton", 0)->dispatch(display::EventType::Triggered);
    ASSERT_TRUE(game.waitFor([&] { return !game.spins().areReelsAtRest(); }, 3));
    game.seconds(0.5);
    game.look("neighbours' spins");
    EXPECT_TRUE(isShown("socialSpinsUsed") && isShown("socialSpinsRemaining"));
    EXPECT_EQ(text("socialSpinsUsed"), "1");
    EXPECT_EQ(text("socialSpinsRemaining"), "1");
    EXPECT_EQ(text("freeSpinBetAmount"), "");
    EXPECT_EQ(text("freeSpinsBetPerLine"), "");
    EXPECT_FALSE(isShown("freeSpinsPlayButton"));
    game.mediator().bets().show(); // as after free spins in between
    EXPECT_EQ(text("freeSpinBetAmount"), "");

    ASSERT_TRUE(game.waitFor([&] { return !game.mediator().autoSpins().isSocial(); }, 200));
    game.waitUntilFree();
    EXPECT_FALSE(isShown("socialSpinsUsed"));
    EXPECT_EQ(text("freeSpinBetAmount"), bet);
    EXPECT_EQ(game.chips(), game.guest().chips);
}
