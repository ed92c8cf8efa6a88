#include "Guest.h"
#include "support/game/TestGame.h"

// Whoever has left a hand that cost his last chips can't go back to it, so the lobby pays it.
TEST(VideoPokerHouse, PaysTheHandThatCostTheLastChips)
{
    TestGame game;
    game.ask("user/login", {{"kesId", "1001"}});
    house::Guest& guest = *game.casino().guest("1001");
    const struct {
        Value cards;
        double won;
    } hands[] = {{Value::list({"Jh", "Js", "4c", "7d", "9s"}), 50}, {Value::list({"9h", "Ts", "Jd", "Qc", "Ah"}), 0}};
    for (const auto& [cards, won] : hands) {
        guest.chips = 50;
        game.casino().plan().wish("cards", cards);
        game.ask("videopoker/deal", {{"specId", "2000"}, {"betPerLine", "10"}, {"linesPlayed", "5"}});
        ASSERT_EQ(guest.chips, 0);
        game.ask("videopoker/getThemeStates");
        game.ask("common/playerData");
        EXPECT_EQ(guest.chips, won) << cards[0].text();
    }
}
