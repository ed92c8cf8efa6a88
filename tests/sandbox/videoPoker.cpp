#include "Guest.h"
#include "support/game/TestGame.h"

// Whoever has left a hand and can't pay its bet again can't go back to it, so the lobby pays it.
TEST(VideoPokerHouse, PaysTheHandThatIsOutOfReach)
{
    TestGame game;
    game.ask("user/login", {{"kesId", "1001"}});
    house::Guest& guest = *game.casino().guest("1001");
    const Value pair = Value::list({"Jh", "Js", "4c", "7d", "9s"}), nothing = Value::list({"9h", "Ts", "Jd", "Qc", "Ah"});
    const struct {
        Value cards;
        double left, after;
    } hands[] = {{pair, 0, 50}, {nothing, 0, 0}, {pair, 49, 99}, {pair, 50, 50}};
    for (const auto& [cards, left, after] : hands) {
        guest.chips = 50 + left;
        game.casino().plan().wish("cards", cards);
        game.ask("videopoker/deal", {{"specId", "2000"}, {"betPerLine", "10"}, {"linesPlayed", "5"}});
        ASSERT_EQ(guest.chips, left);
        game.ask("videopoker/getThemeStates");
        game.ask("common/playerData");
        EXPECT_EQ(guest.chips, after) << cards[0].text() << ", " << left << " left";
    }
}
