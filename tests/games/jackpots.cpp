#include "games/Jackpots.h"
#include "machines/ThemeStates.h"
#include "support/game/CoreKernel.h"

TEST(Jackpots, AreOneNumberThatGrowsUntilSomebodyWins)
{
    constexpr int32_t machine = 4301;
    CoreKernel game;
    auto& jackpots = game.injector.get<model::Jackpots>();
    auto hear = [&](double twoMinutesAgo, double minuteAgo, double lastWin) {
        auto state = make<model::SlotThemeStateModel>();
        state->specId = machine;
        state->pjCachedTwoMinute = twoMinutesAgo;
        state->pjCachedOneMinute = minuteAgo;
        state->lastWinnerWinTime = Date{lastWin};
        jackpots.hear(*state);
    };
    EXPECT_FALSE(isSet(jackpots.amount(machine)));
    hear(1000, 1600, 7);
    EXPECT_EQ(jackpots.amount(machine), 1000) << "seen at the door";
    game.seconds(30);
    EXPECT_NEAR(jackpots.amount(machine), 1300, 2);

    // The server's answers may be older than what the player has seen already.
    const double atDoor = jackpots.amount(machine);
    hear(1100, 1200, 7);
    EXPECT_EQ(jackpots.amount(machine), atDoor) << "seen inside";
    game.seconds(30);
    EXPECT_EQ(jackpots.amount(machine), atDoor) << "waits for the real one";
    hear(1500, 1560, 7);
    EXPECT_EQ(jackpots.amount(machine), 1500);
    game.seconds(3600);
    EXPECT_NEAR(jackpots.amount(machine), 1680, 2) << "without news it doesn't grow for ever";

    hear(500, 500, 8);
    game.seconds(4);
    EXPECT_GT(jackpots.amount(machine), 1600) << "first the news of the win";
    hear(500, 510, 8);
    game.seconds(2);
    EXPECT_EQ(jackpots.amount(machine), 500);

    hear(500, 560, 0); // an answer without a winner
    game.seconds(10);
    EXPECT_NEAR(jackpots.amount(machine), 510, 2) << "nobody has won again";

    auto old = make<model::SlotThemeStateModel>();
    old->pjCachedTwoMinute = 1000;
    old->pjCachedOneMinute = 1600;
    jackpots.hear(*old, true);
    game.seconds(30);
    EXPECT_EQ(jackpots.amount(old->specId), 1000) << "nobody knows how it has gone on";
}
